/*
 * Renders a button in a bar, with default sizes and a second colour. The props are spread after
 * these defaults, so a width, height or size from the caller wins.
 */
import { colors } from '@/ui/colors'
import styles from './BottomButton.module.css'
import type { PillLook } from './PillButton'
import { StyledButton } from './StyledButton'

interface BottomButtonProps extends Pick<PillLook, 'width' | 'height' | 'size'> {
  enabled?: boolean
  onTap: () => void
  children: string
}

/** The one button in the bar below a page. */
export const BottomButton = (props: BottomButtonProps) => (
  <div className={styles.bar}>
    <StyledButton width={190} height={40} size={15} secondColor={colors.secondary} {...props} />
  </div>
)
