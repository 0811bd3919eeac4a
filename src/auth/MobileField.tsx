import { AppTextField, TextInputKind } from '@/ui/controls/AppTextField'
import { AuthFormField, fieldLook } from './AuthFormField'

interface MobileFieldProps {
  value: string
  onChange: (text: string) => void
}

/** A phone that fills in its number may put the country in front. */
const withoutCountry = (text: string) => text.replace(/^86(?=1\d{10}$)/, '')

export const MobileField = ({ value, onChange }: MobileFieldProps) => (
  <AuthFormField>
    <AppTextField
      {...fieldLook}
      value={value}
      onChange={(text) => onChange(withoutCountry(text))}
      hint="输入手机号"
      kind={TextInputKind.number}
      maximumLength={20}
      autoComplete="tel"
    />
  </AuthFormField>
)
