import { payModes } from '../../src/agreed/payModes.ts'
import { timeText } from '../clock.ts'
import type { Ground } from '../ground.ts'
import { moneyText } from '../money/moneyTexts.ts'
import type { Transfer, Withdrawal } from '../tables/money.ts'

/** By the first word of a transfer's reason: what phones know as income. */
const kinds: Record<string, { cash_type: string; bill_title: string }> = {
  income: { cash_type: '1', bill_title: '服务套餐' },
  kept: { cash_type: '0', bill_title: '订单退款' },
}

/** A photographer's income from an order. Undefined for money that only came back, as after a refused withdrawal. */
export function incomeRecord({ store }: Ground, { reason, amount, at, num }: Transfer) {
  const [word = '', orderId = ''] = reason.split(' ')
  const kind = kinds[word]
  return (
    kind && {
      ...kind,
      cash_in_num: num,
      cash_in_money: moneyText(amount),
      cash_in_tm: timeText(at),
      order_id: orderId,
      total_price: moneyText(store.tables.orders.get(orderId)?.total ?? 0),
      package_title: store.tables.bookings.get(orderId)?.item.package_title ?? '',
    }
  )
}

const titles = { waiting: '提现申请中', paid: '提现成功', refused: '提现失败' }

export const withdrawalRecord = ({ num, amount, askedAt, state, tradeNo }: Withdrawal) => ({
  cash_type: '2',
  bill_title: titles[state],
  pickup_num: num,
  trade_no: tradeNo ?? '',
  pickup_type: payModes.alipay,
  ori_pickup_money: moneyText(amount),
  pickup_money: moneyText(amount),
  pickup_tm: timeText(askedAt),
})
