/** Why a customer calls a shoot off, by the codes that the server knows. */
export const RefundReason = {
  changedMind: '0',
  otherPlans: '1',
  weather: '2',
  illness: '3',
  photographersWish: '4',
  other: '5',
} as const
export type RefundReason = (typeof RefundReason)[keyof typeof RefundReason]
