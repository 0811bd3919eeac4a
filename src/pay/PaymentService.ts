import { AppLogger } from '@/core/AppLogger'
import { integer, recordOf, text } from '@/models/decodeRecord'
import { alipaySdk } from '@/platform/alipaySdk'
import { wechatSdk } from '@/platform/wechatSdk'

/** What WeChat needs for taking money. */
class WechatPayParams extends recordOf({
  appid: text,
  partnerid: text,
  prepayid: text,
  package: text,
  noncestr: text,
  timestamp: integer,
  sign: text,
}) {}

class AlipayPayResult extends recordOf({ resultStatus: text }) {}

/** Phones differ: some name the user, some hide him in `result`, as `success=true&user_id=2088…`. */
class AlipayAuthResult extends recordOf({ user_id: text, result: text }) {}

/** How a visit to the cashier has ended, as the cashier sees it. The server knows better. */
export interface CashierWord {
  state: 'paid' | 'waiting' | 'failed'
  text: string
}

const failed: CashierWord = { state: 'failed', text: '支付失败' }
const cancelled: CashierWord = { state: 'failed', text: '支付取消' }

const alipayWords: Record<string, CashierWord> = {
  9000: { state: 'paid', text: '' },
  8000: { state: 'waiting', text: '等待支付' },
  // Nothing was taken now. Whether the customer has paid before, the server knows.
  5000: { state: 'waiting', text: '重复支付' },
  6001: cancelled,
  6002: { state: 'failed', text: '无网络' },
}

/** Whatever a provider's part of the phone does, it ends in a word. */
async function listen(call: () => Promise<CashierWord | undefined>): Promise<CashierWord> {
  try {
    return (await call()) ?? failed
  } catch (error) {
    AppLogger.error(error, 'PaymentService')
    return failed
  }
}

/** Payments and permissions of the apps that hold the user's money. What they need comes from the server. */
export const PaymentService = {
  payWithAlipay: (orderString: unknown) =>
    listen(async () => {
      const { resultStatus = '' } = AlipayPayResult.fromJson(await alipaySdk.pay(text(orderString) ?? ''))
      return alipayWords[resultStatus]
    }),

  payWithWechat: (params: unknown) =>
    listen(async () => {
      const { errCode } = await wechatSdk.pay(WechatPayParams.fromJson(params))
      return { 0: { state: 'paid', text: '' } as const, [-2]: cancelled }[errCode]
    }),

  /** The user's number at Alipay, if he has agreed. */
  async authorizeAlipay(authInfo: string): Promise<string | undefined> {
    if (!authInfo) return undefined
    const { user_id, result } = AlipayAuthResult.fromJson(await alipaySdk.authorize(authInfo))
    return user_id || new URLSearchParams(result).get('user_id') || undefined
  },
}
