import type { CancelRule } from '../../src/agreed/cancelRules.ts'

/** Sentences that older apps send in place of a rule's name. Never change them. */
const olderTexts: ReadonlyMap<string, string> = new Map([
  ['预定时起2小时内可全额退款', '100% at first'],
  ['提前30天取消可获得100%退款', '100% 30 days ahead'],
  ['提前15天取消可获得50%退款', '50% 15 days ahead'],
  ['提前7天取消可获得20%退款', '20% 7 days ahead'],
  ['不足7天取消不予退款', '0% later'],
  ['摄影师单方面原因可全额退款', '100% by photographer'],
  ['自然灾害或极端气候可全额退款', '100% by weather'],
  ['本人或直系亲属重病或发生意外可全额退款', '100% by illness'],
])

/** Whether a phone means this rule by what it sends: the name, or the sentence that it shows or has read in the order. */
export const meansRule = (sent: string, { name, text }: CancelRule) =>
  [name, text].includes(sent) || olderTexts.get(sent) === name
