import { useState } from 'react'
import { type RefundReasonForm, refundReasonCodes, refundReasons } from '@/agreed/refundReasons'
import { StyledButton } from '@/ui/controls/StyledButton'
import { askInSheet } from '@/ui/dialogs/AppBottomSheet'
import { SelectableIconRow } from '@/ui/rows/SelectableIconRow'
import styles from './showReasonSheet.module.css'

export interface CancelReason extends RefundReasonForm {
  /** Sent to the server. */
  code: string
}

/** Reasons of a photographer to refuse an order. */
export const photographerCancelReasons: readonly CancelReason[] = [
  { text: '拍摄档期冲突', code: '0' },
  { text: '给自己放假', code: '1' },
  { text: '不想接待这个客人', code: '2' },
  { text: '天气不适合拍照', code: '3' },
  { text: '其他', code: '4' },
]

/** Reasons of a customer to cancel an order. */
export const customerCancelReasons: readonly CancelReason[] = refundReasonCodes.map((code) => ({
  code,
  ...refundReasons[code],
}))

interface ReasonQuestion {
  title: string
  reasons: readonly CancelReason[]
  /** A hint below the reasons. */
  tip?: string
}

/** Asks for one of several reasons. Undefined if the user closed the sheet. */
export const showReasonSheet = (question: ReasonQuestion) =>
  askInSheet<CancelReason | undefined>(question.title, (answer) => <ReasonSheet {...question} onConfirm={answer} />)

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
