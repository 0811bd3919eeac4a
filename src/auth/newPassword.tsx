import { isValidPassword } from '@/agreed/validation'
import { showToast } from '@/platform/showToast'
import { colors } from '@/ui/colors'
import { Text } from '@/ui/Text'

/** Under the fields of a new password. */
export const PasswordNote = () => (
  <Text size={11} color={colors.faint}>
    密码最少8位，必须同时包含大写、小写字母和数字。
  </Text>
)

/** Whether a new password, typed twice, may be taken; if not, the user is told why. */
export function isPasswordAccepted(password: string, repeated: string): boolean {
  const isSame = password === repeated
  const isValid = isValidPassword(password)
  if (!isSame) showToast('密码输入不一致')
  else if (!isValid) showToast('密码必须8-20字符,至少包含大写与小写字母以及数字')
  return isSame && isValid
}
