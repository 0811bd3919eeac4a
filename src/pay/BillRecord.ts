import { DecodeError, decodeRecord, type FieldReader, fromKeys, recordOf, text } from '@/models/decodeRecord'

/** An amount with two decimals. Refuses anything else than a number. */
const money: FieldReader<string> = (value) => {
  const amount = Number(text(value) || Number.NaN)
  if (Number.isNaN(amount)) throw new DecodeError('amount expected')
  return amount.toFixed(2)
}

const difference = (whole: string | undefined, part: string | undefined) =>
  whole && part && (Number(whole) - Number(part)).toFixed(2)

const ofAll = {
  /** "2" is a withdrawal. */
  cash_type: text,
  bill_title: text,
}

const ofWithdrawals = {
  pickup_num: text,
  trade_no: text,
  pickup_type: text,
  /** What is left of `ori_pickup_money` after the fee. */
  pickup_money: money,
  ori_pickup_money: money,
  pickup_tm: text,
}

const ofOrders = {
  cash_in_num: text,
  /** What is left of `total_price` after the commission. */
  cash_in_money: money,
  /** Only for direct sales, on which the photographer pays no commission: the sum that was credited. */
  credited_money: money,
  cash_in_tm: text,
  order_id: text,
  total_price: money,
  package_title: fromKeys(text, 'package_title', 'bill_title'),
}

/** A row of the statement of account: income or a withdrawal. */
export class BillRecord extends recordOf({ ...ofAll, ...ofWithdrawals, ...ofOrders }) {
  /** Some servers send the keys of both kinds, and leave those of the other kind empty. */
  override read(json: unknown): this {
    const { cash_type } = decodeRecord(this, ofAll, json)
    return decodeRecord(this, cash_type === '2' ? ofWithdrawals : ofOrders, json)
  }

  get pickupFee() {
    return difference(this.ori_pickup_money, this.pickup_money)
  }

  get commission() {
    return difference(this.total_price, this.cash_in_money)
  }
}
