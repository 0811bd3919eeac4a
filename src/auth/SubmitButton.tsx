import { StyledButton } from '@/ui/controls/StyledButton'
import styles from './SubmitButton.module.css'

interface SubmitButtonProps {
  children: string
  onTap: () => void
}

/** Under each form of the login. */
export const SubmitButton = (button: SubmitButtonProps) => (
  <StyledButton {...button} width={268} height={44} size={16} className={styles.button} />
)
