import { payModes } from '@/agreed/payModes'

const names: Readonly<Record<string, string>> = {
  [payModes.alipay]: '支付宝',
  [payModes.wechat]: '微信',
  p003: '银联',
}

/** The name of a payment service, for users. */
export const payModeName = (mode = ''): string | undefined => names[mode]
