import { AppLogger } from '@/core/AppLogger'
import { integer, recordOf, text } from '@/models/decodeRecord'
import { alipaySdk } from '@/platform/alipaySdk'
import { wechatSdk } from '@/platform/wechatSdk'

/** The parameters of a payment by WeChat. */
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

/** Depending on the phone, `user_id` comes by itself or inside `result`, as in `success=true&user_id=2088…`. */
class AlipayAuthResult extends recordOf({ user_id: text, result: text }) {}

/** The result, as the payment app reports it. `unsure`: the server has to confirm it. `pending`: the payment app does not know it yet. */
export interface CashierWord {
  state: 'paid' | 'unsure' | 'pending' | 'failed'
  text: string
}

const failed: CashierWord = { state: 'failed', text: '支付失败' }
const cancelled: CashierWord = { state: 'failed', text: '支付取消' }

const alipayWords: Record<string, CashierWord> = {
  9000: { state: 'paid', text: '' },
  8000: { state: 'pending', text: '等待支付' },
  5000: { state: 'failed', text: '重复支付' },
  6001: cancelled,
  6002: { state: 'failed', text: '无网络' },
}

/** Turns errors and unknown results of the payment app into `failed`. */
async function listen(call: () => Promise<CashierWord | undefined>): Promise<CashierWord> {
  try {
    return (await call()) ?? failed
  } catch (error) {
    AppLogger.error(error, 'PaymentService')
    return failed
  }
}

/** Payments and authorisations by Alipay and WeChat. Their parameters come from the server. */
export const PaymentService = {
  payWithAlipay: (orderString: unknown) =>
    listen(async () => {
      const order = text(orderString)
      if (!order) return failed
      const { resultStatus = '' } = AlipayPayResult.fromJson(await alipaySdk.pay(order))
      return alipayWords[resultStatus]
    }),

  payWithWechat: (params: unknown) =>
    listen(async () => {
      const { errCode } = await wechatSdk.pay(WechatPayParams.fromJson(params))
      return { 0: { state: 'unsure', text: '等待支付' } as const, [-2]: cancelled }[errCode]
    }),

  /** The user's id at Alipay. Undefined if the user has not agreed. */
  async authorizeAlipay(authInfo: string): Promise<string | undefined> {
    if (!authInfo) return undefined
    const { user_id, result } = AlipayAuthResult.fromJson(await alipaySdk.authorize(authInfo))
    return user_id || new URLSearchParams(result).get('user_id') || undefined
  },
}
