/*
 * Takes an optional invitation code whose value the parent page holds; the faint label beside the
 * input tells users that they may leave it empty.
 */
import { colors } from '@/ui/colors'
import { AppTextField } from '@/ui/controls/AppTextField'
import { Text } from '@/ui/Text'
import { AuthFormField, fieldLook } from './AuthFormField'

interface InvitationFieldProps {
  value: string
  onChange: (text: string) => void
}

export const InvitationField = (field: InvitationFieldProps) => (
  <AuthFormField>
    <AppTextField {...fieldLook} {...field} hint="邀请码" maximumLength={20} />
    <Text size={16} color={colors.faint}>
      选填
    </Text>
  </AuthFormField>
)
