import type { ApiResponse } from '@/net/ApiClient'
import { tellRefusal } from '@/net/tellRefusal'
import { AppTextField, TextInputKind } from '@/ui/controls/AppTextField'
import { SmsCodeLink } from '@/ui/controls/SmsCodeLink'
import { AuthFormField, fieldLook } from './AuthFormField'

interface CodeFieldProps {
  value: string
  onChange: (text: string) => void
  /** The number that gets the code. */
  mobile: string
  /** Asks the server for a code. */
  request: () => Promise<ApiResponse>
  onSent: () => void
}

/** The field for an SMS code, with the link that requests one. */
export function CodeField({ mobile, request, onSent, ...field }: CodeFieldProps) {
  const requestCode = async () => {
    const response = await request()
    tellRefusal(response)
    if (response.ok) onSent()
    return response.ok
  }
  return (
    <AuthFormField>
      <AppTextField
        {...fieldLook}
        {...field}
        hint="输入验证码"
        kind={TextInputKind.number}
        maximumLength={6}
        autoComplete="one-time-code"
      />
      <SmsCodeLink mobile={mobile} onRequestCode={requestCode} />
    </AuthFormField>
  )
}
