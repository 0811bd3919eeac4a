/*
 * Shows the cancellation policy with the rule that applies to the chosen reason, and sends the
 * refund request once the customer agrees. The proof arrives from the reason page as pictures or
 * text; pictures go through `ProofSender`, whose result is passed on to the order request. After
 * success the refund schedule replaces the pages above the main one, and the stored draft is
 * erased. A second page uses the same policy layout for changing the date.
 */
import { useState } from 'react'
import { cancelRules, onceBegun } from '@/agreed/cancelRules'
import { OrderStatus } from '@/agreed/OrderStatus'
import { moneyText } from '@/core/moneyText'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { OrderDetail } from '@/models/OrderDetail'
import { OrderApi } from '@/orders/OrderApi'
import { OrderNumberRow } from '@/orders/OrderFactRows'
import type { CancelReason } from '@/orders/showReasonSheet'
import { useOrder } from '@/orders/useOrder'
import { DraftStore } from '@/storage/DraftStore'
import { LabelValueRow } from '@/ui/rows/LabelValueRow'
import type { CancelProof } from './CancelOrderReasonPage'
import styles from './CancelPlanPage.module.css'
import { PlanPolicyPage } from './PlanPolicyPage'
import { cancelDraft } from './ProofDraft'
import { ProofSender } from './ProofSender'

/**
 * `proof` may be left out, and then counts as an empty list of pictures.
 */
interface CancelPlanPageProps {
  order: OrderDetail
  reason: CancelReason
  proof?: CancelProof
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/customerCancelPlanPage': CancelPlanPageProps
  }
}

/** Shows a customer the rules for cancelling a shoot, and sends the request for the refund. */
export function CancelPlanPage({ order: given, reason, proof = [] }: CancelPlanPageProps) {
  // Work with the `order` that the hook returns, not with `given`: `takeStep` belongs to the same
  // hook, and both start from the status in which a shoot can still be cancelled here.
  const { order, takeStep } = useOrder(given, { statuses: [OrderStatus.toShoot] })
  const { order_id = '', basic_price, total_price, refund_rules = {} } = order
  // The initializer runs once, so a second attempt on this page uses the same sender as the first.
  const [proofs] = useState(() => new ProofSender('/orders/refunding_order_imgs/', order_id))

  // Maps the reason code to the name of a rule. The name selects the text in `cancelRules` that is
  // shown as due, and is undefined if the order has no rule for this reason.
  const rule = refund_rules[reason.code]

  const cancel = async () => {
    // Splits the proof into two fields, one of which stays empty: the text "病了" becomes no
    // pictures and "病了", while two pictures become those two and an empty text.
    const [images, refund_other_reason] = typeof proof === 'string' ? [[], proof] : [proof, '']
    // The request carries the same rule name that the page has shown, so the customer agrees to
    // what is sent.
    const refund = { refund_choose: reason.code, refund_other_reason, refund_rule: rule }
    // The order request is made inside the callback because it needs `imgs`, which the sender
    // supplies.
    const send = () => proofs.send(images, (imgs) => OrderApi.cancelOrder(order_id, { ...refund, imgs }))
    const isMain = ({ name }: { name: string }) => name === RouteTable.mainTabPage
    // A copy with the new status, so the schedule page does not open with the state from before
    // the request. The order in use here is left unchanged.
    const asked = OrderDetail.of({ ...order, status: OrderStatus.refundAsked })
    // Removes the pages down to the main one, so going back from the schedule cannot lead to this
    // form again.
    const goOn = () => navigator.pushAndRemoveUntil(RouteTable.refundSchedulePage, isMain, { order: asked })
    // The draft is erased only if the step succeeded. After a failure the customer's text and
    // pictures are still there for another try.
    if (await takeStep({ send, next: OrderStatus.refundAsked, goOn }))
      DraftStore.write(cancelDraft(order_id), undefined)
  }

  return (
    <PlanPolicyPage
      title="取消计划"
      heading="摄影计划取消政策"
      reason="因摄影师档期均为提前预约，如临时取消会导致摄影师直接损失档期所有费用，所以根据不同取消时间，设置以下取消政策，若已经确定无法如期拍摄，请仔细阅读并接受即可。"
      rules={cancelRules.map(({ text }) => text)}
      due={cancelRules.find(({ name }) => name === rule)?.text}
      stayText="暂不取消"
      goText="确定取消"
      onGo={cancel}
    >
      <OrderNumberRow order={order} size={13} />
      <LabelValueRow size={13} label="套餐费用：" value={`${moneyText(basic_price)}元`} />
      <LabelValueRow size={13} label="实付金额：" value={`￥${total_price}`} />
      {rule && (
        <p className={styles.next}>
          {onceBegun}
          <br />
          提交后，摄影师会在24小时内、最迟拍摄开始时答复，逾期未答复则自动同意。如果摄影师拒绝，应退的款项仍会由平台退回；但拍摄开始后申请的，需要您在24小时内申诉。退款会在1-7个工作日内到达您的支付账户。
        </p>
      )}
    </PlanPolicyPage>
  )
}

const changeRules = [
  '提前30天免费变更一次（与摄影师现有档期不冲突）',
  '提前15天申请变更需支付20%变更费用',
  '提前7天申请变更需支付30%变更费用',
  '距拍摄日期不足7天需支付50%变更费用',
  '自然灾害或极端气候可免费变更',
  '本人或直系亲属重病或发生意外可变更',
]

const sampleFees = ['拍摄服务：￥700元x3小时', '汉服租赁：￥450元x2套', '优惠活动：秋季特惠9折', '摄影基金：']

/** Moves a shoot to another day. Not in use yet: no page opens it, and everything below the rules is sample data. */
export const ChangePlanPage = () => (
  <PlanPolicyPage
    title="变更计划"
    heading="摄影计划变更政策"
    reason="因摄影师档期均为提前预约，如临时变更可能会有摄影师时间安排产生冲突，所以更具不同变更时间，设置以下变更政策，若已经确定无法如期拍摄，请仔细阅读并提交变更申请。"
    rules={changeRules}
    stayText="暂不变更"
    goText="支付费用"
  >
    <LabelValueRow size={13} label="订单编号：79879880123801" onCopyTap={() => {}} />
    {sampleFees.map((fee) => (
      <LabelValueRow key={fee} size={13} label={fee} trailing="-￥300" />
    ))}
    <LabelValueRow size={13} label="实付金额：" value="￥2400" />
    <LabelValueRow size={13} label="变更日期：2019年7月12日上午" />
    <LabelValueRow size={13} label="变更套餐：汉服速拍套餐" />
    <LabelValueRow size={13} label="变更费用：" value={<strong className={styles.fee}>￥1200</strong>} />
  </PlanPolicyPage>
)
