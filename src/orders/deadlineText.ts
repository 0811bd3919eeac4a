import { rowOf } from '@/agreed/codes'
import { OrderStatus, type SomeStatuses } from '@/agreed/OrderStatus'
import { refinedDue } from '@/agreed/refinedDue'
import { DateFormat, formatChineseDate } from '@/core/DateUtil'
import { moneyText } from '@/core/moneyText'

/** The fields of an order, or of its refund, that tell what happens next. */
interface Outlook {
  status?: string
  /** The status that the order gets by itself at `next_tm`. */
  next_status?: string
  next_tm?: string
  refund_price?: string
  /** Set on every order, even if empty, by servers that have refund rules. */
  refund_rules?: Readonly<Record<string, string>>
  hasAlbum?: boolean
  total_price?: string
  negative_numbers?: string
  refinement_numbers?: string
  unedited_count?: number
  chosen_count?: number
}

type TimedText = (by: string, outlook: Outlook) => string | undefined

/** At the deadline the customer gets the money back. A customer who confirms the photos before gives it up. */
export const isToBePaidBack = ({ next_status }: Outlook) => next_status === OrderStatus.paidBack

const isDue = ({ refund_price }: Outlook) => Number(refund_price) > 0
const paidBackText = (outlook: Outlook) => (isDue(outlook) ? `退款¥${moneyText(outlook.refund_price)}` : '不予退款')

const paysBack: TimedText = (by, outlook) => `平台最迟于${by}按退款规则${paidBackText(outlook)}，订单取消`
const standsAgain: TimedText = (by) => `按退款规则不予退款，订单最迟于${by}恢复，拍摄照常进行`

/** The deadlines that are the same for every order. */
export const deadlineTexts: SomeStatuses<string> = {
  toPay: '下单后24小时内、拍摄开始前未支付，订单将自动取消',
  toReceive: '7天内未确认将自动收片，款项付给摄影师',
  deliveredElsewhere: '7天内未确认将自动收片，款项付给摄影师',
}

/** Deadlines whose time depends on the shoot, or whose outcome depends on the refund rules or on a ban of the photographer. */
const timedTexts: SomeStatuses<TimedText> = {
  toConfirm: (by) => `摄影师${by}前未接单，订单将自动取消并全额退款`,
  toReceive: (by, outlook) =>
    isToBePaidBack(outlook) ? `摄影师账号已停用，客户${by}前未确认收片，将全额退款，照片仍归客户` : undefined,
  refundAsked: (by, outlook) => `摄影师${by}前未答复，将自动同意：订单取消，${paidBackText(outlook)}`,
  refundRefused(by, outlook) {
    if (isToBePaidBack(outlook)) return `客户无需申诉：${paysBack(by, outlook)}`
    return isDue(outlook) ? `客户${by}前未申诉，则不予退款，订单照常进行` : standsAgain(by, outlook)
  },
  appealed: (by, outlook) => (isToBePaidBack(outlook) ? paysBack : standsAgain)(by, outlook),
}

/**
 * What happens to an order if neither side acts: both should know before it costs one of them money. Undefined if the server does not tell
 * it, for other servers may have other deadlines, or none.
 */
export function deadlineText(outlook: Outlook): string | undefined {
  const { status, next_tm, refund_rules, hasAlbum, refund_price, total_price } = outlook
  const { chosen_count = 0, unedited_count = 0 } = outlook
  if (status === OrderStatus.paidBack && hasAlbum && refund_price === total_price) return '款项已全额退回，照片仍归客户'
  if (status === OrderStatus.toReceive && refund_rules && !next_tm)
    return `精修不足${refinedDue(chosen_count, unedited_count, outlook)}张，补齐或客户确认前不会自动收片`
  const by = formatChineseDate(next_tm, DateFormat.ZH_MONTH_DAY_HOUR_MINUTE)
  if (!by) return undefined
  return rowOf(OrderStatus, timedTexts, status)?.(by, outlook) ?? rowOf(OrderStatus, deadlineTexts, status)
}
