import type { ReactNode } from 'react'
import { navigator } from '@/core/navigator'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { colors } from '@/ui/colors'
import { StyledButton } from '@/ui/controls/StyledButton'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './PlanPolicyPage.module.css'

interface PlanPolicyPageProps {
  title: string
  /** Title of the policy. `reason` tells why it exists. */
  heading: string
  reason: string
  rules: readonly string[]
  /** The rule that applies to this order. */
  due?: string
  /** The costs. */
  children: ReactNode
  /** The button that goes back without a change. */
  stayText: string
  goText: string
  onGo?: () => void
}

/** Shows the rules for cancelling or moving a booked shoot, and asks for the decision. */
export function PlanPolicyPage(props: PlanPolicyPageProps) {
  const { title, heading, reason, rules, due, children, stayText, goText, onGo } = props
  return (
    <PageScaffold
      bar={<CommonAppBar title={title} />}
      scrolls
      bottom={
        <div className={styles.decision}>
          <StyledButton height={44} size={15} color={colors.faint} onTap={() => navigator.pop()}>
            {stayText}
          </StyledButton>
          <StyledButton height={44} size={15} onTap={onGo}>
            {goText}
          </StyledButton>
        </div>
      }
    >
      <section className={styles.policy}>
        <h2>{heading}</h2>
        <p>{reason}</p>
        <ol>
          {rules.map((rule, index) => (
            <li key={rule} data-due={rule === due || undefined}>
              {index + 1}、{rule}
              {index < rules.length - 1 ? '；' : '。'}
            </li>
          ))}
        </ol>
      </section>
      <section className={styles.costs}>{children}</section>
    </PageScaffold>
  )
}
