import { DecodeError, type FieldReader, fromKeys, recordOf, text } from '@/models/decodeRecord'

/** With two decimals. */
const money: FieldReader<string> = (value) => {
  const amount = Number(text(value) || Number.NaN)
  if (Number.isNaN(amount)) throw new DecodeError('amount expected')
  return amount.toFixed(2)
}

const difference = (whole: string | undefined, part: string | undefined) =>
  whole && part && (Number(whole) - Number(part)).toFixed(2)

/** Money that came in, or was withdrawn. */
export class BillRecord extends recordOf({
  /** "2" is a withdrawal. */
  cash_type: text,
  bill_title: text,

  // Of a withdrawal.
  pickup_num: text,
  trade_no: text,
  pickup_type: text,
  /** What has arrived of `ori_pickup_money`. */
  pickup_money: money,
  ori_pickup_money: money,
  pickup_tm: text,

  // Of an order.
  cash_in_num: text,
  /** What was left of `total_price`. */
  cash_in_money: money,
  /** Of a direct sale, which leaves the commission to the photographer: what he has got. */
  credited_money: money,
  cash_in_tm: text,
  order_id: text,
  total_price: money,
  package_title: fromKeys(text, 'package_title', 'bill_title'),
}) {
  get pickupFee() {
    return difference(this.ori_pickup_money, this.pickup_money)
  }

  get commission() {
    return difference(this.total_price, this.cash_in_money)
  }
}
