import type { ReactNode } from 'react'
import { colors } from '@/ui/colors'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './AlertBox.module.css'
import { showOverlay } from './showOverlay'

interface Answer {
  text: string
  color?: string
  onTap?: () => void
}

interface AlertBoxProps {
  title: string
  content: ReactNode
  /** Changes nothing. It stands on the left, because many users tap where they always do, and read nothing. */
  cancel?: Answer
  /** Acts or, alone, acknowledges a notice. */
  confirm: Answer
  /** Puts `confirm` on the left: for an offer that costs nothing. */
  confirmFirst?: boolean
  /** Called when the box has closed in any way, also by Back, and before the answer's `onTap`. */
  onClosed?: () => void
}

/** The box that asks or tells something and waits for an answer, which closes it before it acts. A tap beside it does nothing. */
export function showAlertBox({ title, content, cancel, confirm, confirmFirst, onClosed }: AlertBoxProps) {
  const answers = cancel ? [cancel, { color: colors.main, ...confirm }] : [confirm]
  if (confirmFirst) answers.reverse()
  showOverlay(
    (close) => (
      <div className={styles.box}>
        <div className={styles.text}>
          {title && <h2 className={styles.title}>{title}</h2>}
          {content && <div>{content}</div>}
        </div>
        <div className={styles.actions}>
          {answers.map(({ text, color, onTap }) => (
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

interface Question {
  title: string
  content: ReactNode
  confirm: Omit<Answer, 'onTap'>
}

/** The same box as a promise: whether the user confirms. Back means no. */
export const askInAlertBox = ({ confirm, ...question }: Question) =>
  new Promise<boolean>((resolve) => {
    showAlertBox({
      ...question,
      cancel: { text: '取消' },
      confirm: { ...confirm, onTap: () => resolve(true) },
      // `onTap` follows right after this call, and has to resolve first.
      onClosed: () => queueMicrotask(() => resolve(false)),
    })
  })
