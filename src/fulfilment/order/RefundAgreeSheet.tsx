/*
 * Asks the photographer to confirm a decision about a refund. Both sheets only build their content
 * and leave the rest to `showDecision`, which adds the title and the button and runs the callback.
 * Sending the decision is up to the caller's `onConfirm`.
 */
import type { ReactNode } from 'react'
import { moneyText } from '@/core/moneyText'
import { type OrderDetail, refundReasonText } from '@/models/OrderDetail'
import { StyledButton } from '@/ui/controls/StyledButton'
import { showAppBottomSheet } from '@/ui/dialogs/AppBottomSheet'
import styles from './RefundAgreeSheet.module.css'

/** `onConfirm` runs only after 确认, not when the sheet is closed. */
function showDecision(title: string, content: ReactNode, onConfirm: () => void) {
  // Takes `close` first and returns the tap handler. The sheet is told to close before `onConfirm`
  // starts.
  const confirm = (close: () => void) => () => {
    close()
    onConfirm()
  }
  showAppBottomSheet(
    (close) => (
      <div className={styles.sheet}>
        <h2>{title}</h2>
        {content}
        <StyledButton className={styles.confirm} width={85} height={26} size={15} onTap={confirm(close)}>
          确认
        </StyledButton>
      </div>
    ),
    { label: title },
  )
}

/** Shows the photographer amount and reason of the refund before agreeing to it. */
export const RefundAgreeSheet = {
  show(order: OrderDetail, onConfirm: () => void) {
    const { refund_price, refund_clause } = order
    const content = (
      <>
        <p className={styles.amount}>¥{moneyText(refund_price)}</p>
        <p className={styles.clause}>{refund_clause}</p>
        <p className={styles.reason}>退款原因：{refundReasonText(order)}</p>
      </>
    )
    showDecision('退款金额', content, onConfirm)
  },
}

/** Tells the photographer what refusing a refund may lead to. */
export const RefuseRefundReminderSheet = {
  show({ refund_price, next_tm }: OrderDetail, onConfirm: () => void) {
    const text = '当用户符合平台退款政策时，您选择拒绝退款。用户申诉不仅会影响到您的评分，还会受到平台处罚。'
    // A missing amount becomes NaN, which is not above 0, so it reads as no refund, just like
    // `'0'`.
    const outcome =
      Number(refund_price) > 0
        ? `按退款规则应退¥${moneyText(refund_price)}。拍摄开始前申请的，即使您拒绝，平台也会退给客户。`
        : '按退款规则不予退款。您拒绝后，拍摄照常进行。'
    // The outcome is told only if the order has `next_tm`. Each line is its own key, so the two
    // texts must differ.
    const content = (next_tm ? [text, outcome] : [text]).map((line) => (
      <p key={line} className={styles.warning}>
        {line}
      </p>
    ))
    showDecision('拒绝提醒', content, onConfirm)
  },
}
