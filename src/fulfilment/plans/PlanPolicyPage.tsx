import type { ReactNode } from 'react'
import { navigator } from '@/core/navigator'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { colors } from '@/ui/colors'
import { StyledButton } from '@/ui/controls/StyledButton'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './PlanPolicyPage.module.css'

interface PlanPolicyPageProps {
  title: string
  /** What the policy is called, and why there is one. */
  heading: string
  reason: string
  rules: readonly string[]
  /** The rule that holds in this case. */
  due?: string
  /** What it costs. */
  children: ReactNode
  /** Leaves everything as it is. */
  stayText: string
  goText: string
  onGo?: () => void
}

/** The rules by which a booked shoot can be called off or changed, and the decision. */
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
