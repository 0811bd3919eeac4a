import { colors } from '@/ui/colors'
import { StyledButton } from '@/ui/controls/StyledButton'
import styles from './AdminDecisionBar.module.css'

interface AdminDecisionBarProps {
  agreeText: string
  onAgree: () => void
  onRefuse: () => void
}

/** Yes or no, under what it is about. */
export const AdminDecisionBar = ({ agreeText, onAgree, onRefuse }: AdminDecisionBarProps) => (
  <div className={styles.bar}>
    <StyledButton outlined width={120} height={36} color={colors.secondary} onTap={onRefuse}>
      拒绝
    </StyledButton>
    <StyledButton width={120} height={36} onTap={onAgree}>
      {agreeText}
    </StyledButton>
  </div>
)
