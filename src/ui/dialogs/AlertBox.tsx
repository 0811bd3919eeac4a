import type { ReactNode } from 'react'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './AlertBox.module.css'
import { showOverlay } from './showOverlay'

interface AlertAction {
  text: string
  color?: string
  onTap?: () => void
}

interface AlertBoxProps {
  title: string
  content: ReactNode
  /** From left to right. Each closes the box before it acts. */
  actions: AlertAction[]
  /** However it was closed, also by Back: before the action. */
  onClosed?: () => void
}

/** The box that asks or tells something and waits for an answer. A tap beside it does nothing. */
export function showAlertBox({ title, content, actions, onClosed }: AlertBoxProps) {
  showOverlay(
    (close) => (
      <div className={styles.box}>
        <div className={styles.text}>
          {title && <h2 className={styles.title}>{title}</h2>}
          {content && <div>{content}</div>}
        </div>
        <div className={styles.actions}>
          {actions.map(({ text, color, onTap }) => (
            <DebouncedTapArea
              key={text}
              className={styles.action}
              style={{ color }}
              onTap={() => {
                close()
                onTap?.()
              }}
            >
              {text}
            </DebouncedTapArea>
          ))}
        </div>
      </div>
    ),
    { label: title || '提示', onClosed },
  )
}
