import { recordOf, text } from '@/models/decodeRecord'
import { payModeName } from '@/models/payModeName'

/** A photographer's balance, and the accounts for withdrawals. */
export class AccountBalanceInfo extends recordOf({
  money_cnt: text,
  /** The user's id at Alipay. Empty: no account is bound. */
  alipay_no: text,
  wechat_no: text,
  other_no: text,
  /** Receives the text message with the code for a withdrawal. */
  mobile: text,
}) {
  override money_cnt = '0'
  override alipay_no = ''
  override mobile = ''
}

/** The commission from campaigns, such as invitations. It is kept apart from the balance. */
export class CommissionInfo extends recordOf({ total_bill_cnt: text }) {
  override total_bill_cnt = '0'
}

/** The account to which the commission is withdrawn. Without a `pickup_card` none is bound. */
export class CommissionPayout extends recordOf({
  pickup_card: text,
  pickup_type: text,
  real_name: text,
  mobile: text,
}) {}

/** A user's request for a withdrawal, as the staff see it. */
export class CashPickupRecord extends recordOf({
  nickname: text,
  photo: text,
  username: text,
  /** The user's balance. */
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
