import { RefundReason } from '@/agreed/RefundReason'

interface CancelRule {
  text: string
  /** Holds whenever this reason is given. Which of the others holds is a question of time: the order tells. */
  reason?: string
}

/** What a customer gets back who calls a shoot off. */
export const cancelRules: CancelRule[] = [
  { text: '预定时起2小时内可全额退款' },
  { text: '提前30天取消可获得100%退款' },
  { text: '提前15天取消可获得50%退款' },
  { text: '提前7天取消可获得20%退款' },
  { text: '不足7天取消不予退款' },
  { text: '摄影师单方面原因可全额退款', reason: RefundReason.photographersWish },
  { text: '自然灾害或极端气候可全额退款', reason: RefundReason.weather },
  { text: '本人或直系亲属重病或发生意外可全额退款', reason: RefundReason.illness },
]
