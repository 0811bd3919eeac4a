/*
 * Lays out the withdrawal page and its labelled rows. It keeps no input: the caller passes the
 * rows as `children` and holds their values itself.
 */
import type { ReactNode } from 'react'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { StyledButton } from '@/ui/controls/StyledButton'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './WithdrawalForm.module.css'

interface WithdrawalFormProps {
  title: string
  /**
   * Gets no values, and the button is not disabled for incomplete input, so checks belong in this
   * callback.
   */
  onSubmit: () => void
  children: ReactNode
}

/** The form for a withdrawal, from the balance or the commission. */
export const WithdrawalForm = ({ title, onSubmit, children }: WithdrawalFormProps) => (
  <PageScaffold bar={<CommonAppBar title={title} />} scrolls>
    <div className={styles.form}>
      {children}
      <StyledButton className={styles.submit} width={114} height={40} size={14} onTap={onSubmit}>
        申请提现
      </StyledButton>
      <p>提现金额将在1-3个工作日打到您的账户中</p>
    </div>
  </PageScaffold>
)

/**
 * Exported because rows with their own logic, such as `PayoutAccountRow`, build on it.
 */
export const FormRow = ({ label, children }: { label: string; children: ReactNode }) => (
  <section className={styles.row}>
    <h2>{label}</h2>
    {children}
  </section>
)
