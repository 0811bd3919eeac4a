/** Why a customer calls a shoot off, by the codes that travel. */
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
  /** What pictures he has to send along. */
  proof?: string
  /** He has to say it himself. */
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
