import { recordOf, text } from '@/models/decodeRecord'
import { payModeName } from '@/models/payModeName'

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
    const name = payModeName(this.pickup_type)
    return name ? `${name}提现` : '其他'
  }
}
