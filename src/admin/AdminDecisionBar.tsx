/*
 * Draws the accept and refuse buttons and leaves the decision itself to the page's callbacks; the
 * accept label varies, the refuse label is fixed.
 */
import { colors } from '@/ui/colors'
import { StyledButton } from '@/ui/controls/StyledButton'
import styles from './AdminDecisionBar.module.css'

interface AdminDecisionBarProps {
  agreeText: string
  onAgree: () => void
  onRefuse: () => void
}

/**
 * Shared by both buttons so that they stay equal in size.
 */
const look = { outlined: true, width: 62, height: 30, size: 10 }

/** Buttons to accept or refuse, below an application or a request. */
export const AdminDecisionBar = ({ agreeText, onAgree, onRefuse }: AdminDecisionBarProps) => (
  <div className={styles.bar}>
    <StyledButton {...look} onTap={onAgree}>
      {agreeText}
    </StyledButton>
    <StyledButton {...look} color={colors.secondary} onTap={onRefuse}>
      拒绝
    </StyledButton>
  </div>
)
