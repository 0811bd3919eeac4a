/** The services for payments and payouts. */
export const payModes = { alipay: 'p001', wechat: 'p002' } as const
export type PayMode = (typeof payModes)[keyof typeof payModes]
