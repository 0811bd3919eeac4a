import { commissionPercent } from '@/agreed/prices'
import { isNumeric } from '@/agreed/validation'
import { decimalText } from '@/core/decimalText'
import { DecodeError, type FieldReader, recordOf, required, text } from '@/models/decodeRecord'

const amount: FieldReader<string> = (value) => {
  const yuan = text(value)
  if (!yuan || Number.isNaN(Number(yuan))) throw new DecodeError('amount expected')
  return yuan
}

/** What a photographer has sold by direct sale links. */
export class DirectSaleSummary extends recordOf({
  fc_order_cnt: text,
  fc_order_total_price: required(amount),
}) {
  /** The commission that the platform would have kept. */
  get savedCommission() {
    const { fc_order_total_price: total = '0' } = this
    return total === '0' ? total : ((Number(total) * commissionPercent) / 100).toFixed(2)
  }
}

/** Formats an amount as 130.0, 1604.94 or 1.2万, for the page of direct sales alone. */
export function shortAmount(yuan = ''): string {
  if (!isNumeric(yuan)) return '0'
  const value = Number(yuan)
  if (value >= 10_000) return `${(value / 10_000).toFixed(1)}万`
  return decimalText(value)
}
