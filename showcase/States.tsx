import type { ReactNode } from 'react'
import styles from './States.module.css'

interface StatesProps {
  /** The name of each state and its look. Buttons in 按下 look pressed. */
  of: Record<string, ReactNode>
  /** For views that are as wide as the screen. */
  wide?: boolean
}

/** A view in its states, one below the other. */
export function States({ of, wide = false }: StatesProps) {
  return (
    <dl className={wide ? styles.wide : styles.states}>
      {Object.entries(of).map(([name, view]) => (
        <div key={name}>
          <dt>{name}</dt>
          <dd data-pressed={name === '按下' ? '' : undefined}>{view}</dd>
        </div>
      ))}
    </dl>
  )
}
