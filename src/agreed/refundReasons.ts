/** The reasons for which a customer cancels a shoot, by their codes in `refund_choose`. */
export const RefundReason = {
  changedMind: '0',
  otherPlans: '1',
  weather: '2',
  illness: '3',
  photographersWish: '4',
  other: '5',
} as const
export type RefundReason = (typeof RefundReason)[keyof typeof RefundReason]

export interface RefundReasonForm {
  text: string
  /** Asks the customer for pictures as proof. Without it, none are needed. */
  proof?: string
  /** The customer has to write the reason. */
  isInWords?: boolean
}

export const refundReasons: Readonly<Record<RefundReason, RefundReasonForm>> = {
  [RefundReason.changedMind]: { text: '我不想拍了' },
  [RefundReason.otherPlans]: { text: '自己行程变更' },
  [RefundReason.weather]: { text: '极端气候无法出行' },
  [RefundReason.illness]: { text: '自己或直系亲属病重', proof: '请上传医院出具的病历或其他有效证明' },
  [RefundReason.photographersWish]: { text: '摄影师让我取消', proof: '请上传与摄影师聊天记录截图' },
  [RefundReason.other]: { text: '其他', isInWords: true },
}

export const refundReasonCodes = Object.values(RefundReason)
export const isRefundReason = (code: string): code is RefundReason => Object.hasOwn(refundReasons, code)
