import { useState } from 'react'
import { StyledButton } from '@/ui/controls/StyledButton'
import { showAppBottomSheet } from '@/ui/dialogs/AppBottomSheet'
import { SelectableIconRow } from '@/ui/rows/SelectableIconRow'
import styles from './showReasonSheet.module.css'

export interface CancelReason {
  text: string
  /** What the server is told. */
  code: string
}

const reasons = (...texts: string[]): CancelReason[] => texts.map((text, index) => ({ text, code: String(index) }))

/** Why a photographer refuses an order. */
export const cameristCancelReasons = reasons('拍摄档期冲突', '给自己放假', '不想接待这个客人', '天气不适合拍照', '其他')

/** Why a customer calls a shoot off. */
export const consumerCancelReasons = reasons(
  '我不想拍了',
  '自己行程变更',
  '极端气候无法出行',
  '自己或直系亲属病重',
  '摄影师让我取消',
  '其他',
)

interface ReasonQuestion {
  title: string
  reasons: readonly CancelReason[]
  /** What to think of before. */
  tip?: string
}

/** Asks for one of several reasons. Nothing is chosen when the sheet was left. */
export const showReasonSheet = (question: ReasonQuestion) =>
  new Promise<CancelReason | undefined>((resolve) => {
    let chosen: CancelReason | undefined
    const confirm = (close: () => void) => (reason: CancelReason | undefined) => {
      chosen = reason
      close()
    }
    showAppBottomSheet((close) => <ReasonSheet {...question} onConfirm={confirm(close)} />, {
      label: question.title,
      onClosed: () => resolve(chosen),
    })
  })

interface ReasonSheetProps extends ReasonQuestion {
  onConfirm: (reason: CancelReason | undefined) => void
}

function ReasonSheet({ title, reasons, tip, onConfirm }: ReasonSheetProps) {
  const [chosen, setChosen] = useState(reasons[0])
  return (
    <div className={styles.sheet}>
      <h2>{title}</h2>
      {reasons.map((reason) => (
        <SelectableIconRow
          key={reason.code}
          title={reason.text}
          selected={reason === chosen}
          onTap={() => setChosen(reason)}
        />
      ))}
      {tip && <p>{tip}</p>}
      <StyledButton className={styles.confirm} width={85} height={26} size={15} onTap={() => onConfirm(chosen)}>
        确认
      </StyledButton>
    </div>
  )
}
