/*
 * Passes each edit through `plainNumber` before the parent page gets it, so the text shown here
 * and the number sent in requests are the same converted value.
 */
import { plainNumber } from '@/core/plainNumber'
import { AppTextField, TextInputKind } from '@/ui/controls/AppTextField'
import { AuthFormField, fieldLook } from './AuthFormField'

interface MobileFieldProps {
  value: string
  onChange: (text: string) => void
}

export const MobileField = ({ value, onChange }: MobileFieldProps) => (
  <AuthFormField>
    <AppTextField
      {...fieldLook}
      value={value}
      onChange={(text) => onChange(plainNumber(text))}
      hint="输入手机号"
      kind={TextInputKind.number}
      maximumLength={20}
      autoComplete="tel"
    />
  </AuthFormField>
)
