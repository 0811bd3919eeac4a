import { payModes } from '@/agreed/payModes'
import { recordOf, text } from '@/models/decodeRecord'

/** What a photographer has earned, and where he wants it. */
export class AccountBalanceInfo extends recordOf({
  money_cnt: text,
  /** His number at Alipay. Empty: none is bound. */
  alipay_no: text,
  wechat_no: text,
  other_no: text,
  /** Gets the code for a withdrawal. */
  mobile: text,
}) {
  override money_cnt = '0'
  override alipay_no = ''
  override mobile = ''
}

/** What activities have brought: a purse of its own. */
export class CommissionInfo extends recordOf({ total_bill_cnt: text }) {
  override total_bill_cnt = '0'
}

/** Where the commission goes. Without a `pickup_card` no account is bound. */
export class CommissionPayout extends recordOf({
  pickup_card: text,
  pickup_type: text,
  real_name: text,
  mobile: text,
}) {}

const payoutNames: Record<string, string> = {
  [payModes.alipay]: '支付宝提现',
  [payModes.wechat]: '微信提现',
  p003: '银联提现',
}

/** Somebody's wish for his money, as the staff read it. */
export class CashPickupRecord extends recordOf({
  nickname: text,
  photo: text,
  username: text,
  /** What his purse holds. */
  money_cnt: text,
  pickup_money: text,
  pickup_tm: text,
  pickup_type: text,
  card_no: text,
  pickup_num: text,
}) {
  get pickupTypeName() {
    return payoutNames[this.pickup_type ?? ''] ?? '其他'
  }
}
