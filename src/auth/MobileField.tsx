import { AppTextField, TextInputKind } from '@/ui/controls/AppTextField'
import { AuthFormField, fieldLook } from './AuthFormField'

interface MobileFieldProps {
  value: string
  onChange: (text: string) => void
}

export const MobileField = (field: MobileFieldProps) => (
  <AuthFormField>
    <AppTextField
      {...fieldLook}
      {...field}
      hint="输入手机号"
      kind={TextInputKind.number}
      maximumLength={20}
      autoComplete="tel"
    />
  </AuthFormField>
)
