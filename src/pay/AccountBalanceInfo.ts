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

/** Where the commission goes. */
export class CommissionPayout extends recordOf({
  pickup_card: text,
  pickup_type: text,
  real_name: text,
  mobile: text,
}) {}
