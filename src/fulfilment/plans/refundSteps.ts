import { rowOf } from '@/agreed/codes'
import { OrderStatus, type SomeStatuses } from '@/agreed/OrderStatus'
import { DateFormat, formatChineseDate } from '@/core/DateUtil'
import { moneyText } from '@/core/moneyText'
import type { RefundInfo } from '@/orders/orderReplies'
import { AppImages } from '@/ui/AppImages'

/** A row in the progress of a refund. */
interface RefundStep {
  title: string
  time?: string
  description?: string
  endIcon?: string
}

const refused: RefundStep = { title: '摄影师拒绝退款，退款失败', endIcon: AppImages.refundError }

/** Titles for refunds that the platform decided, and not the photographer. */
const titlesByCause: Record<string, string | undefined> = {
  appeal: '平台裁决退款，退款处理中',
  ban: '退款处理中',
}

function agreed({ refund_price, refund_policy, refund_cause = '' }: RefundInfo): RefundStep {
  // Cancelled too late for a refund: there is no money to wait for.
  const isWithout = Number(refund_price) === 0
  return {
    title: titlesByCause[refund_cause] ?? (isWithout ? '摄影师同意取消' : '摄影师同意退款，退款处理中'),
    description: isWithout ? refund_policy : '您的退款将于1-7个工作日退回至您的支付账户',
    endIcon: AppImages.refunding,
  }
}

/** The steps of a refund so far, the first one first. */
export function refundSteps(refund: RefundInfo): RefundStep[] {
  const { status, refund_tm, refund_price, refund_cause, reasonText = '' } = refund
  const asked = {
    title: refund_cause === 'ban' ? '平台已取消订单' : '申请退款，等待摄影师确认',
    time:
      status === OrderStatus.refundAsked ? formatChineseDate(refund_tm, DateFormat.MONTH_DAY_HOUR_MINUTE) : refund_tm,
    description: `退款原因：${reasonText}\n退款金额：¥${moneyText(refund_price)}`,
  }
  const ends: SomeStatuses<RefundStep[]> = {
    refundAsked: [],
    paidBack: [agreed(refund)],
    refundRefused: [refused],
  }
  const end = rowOf(OrderStatus, ends, status)
  return end ? [asked, ...end] : []
}
