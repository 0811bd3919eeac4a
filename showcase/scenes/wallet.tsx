/*
 * Makes bill records from server-like JSON and shows them as list items, plus one as a full income
 * record. Two helpers supply the withdrawals and the incomes, and the special cases are built by
 * overriding one field of an income.
 */
import { BillItemView, IncomeRecordView } from '@/pay/BillListPage'
import { BillRecord } from '@/pay/BillRecord'
import type { SceneGroup } from '../Scene'
import { States } from '../States'

/**
 * The three withdrawals differ in the title alone, so any difference between their items comes
 * from that text.
 */
const withdrawal = (bill_title: string) =>
  BillRecord.fromJson({
    cash_type: '2',
    bill_title,
    pickup_num: '26123009120001',
    trade_no: '26123110300002',
    ori_pickup_money: '1200',
    pickup_money: '1198.5',
    pickup_tm: '2026-12-30 09:12:00',
  })

const income = (bill_title: string, package_title?: string) =>
  BillRecord.fromJson({
    cash_type: '1',
    bill_title,
    package_title,
    cash_in_num: '26122920531876',
    cash_in_money: '521.13',
    cash_in_tm: '2026-12-29 20:53:18',
    order_id: '202612030930000088',
    total_price: '599',
  })

/**
 * Spreads a finished record back into fromJson. The credited 599 equals the total price, while the
 * other incomes have just 521.13.
 */
const directSale = BillRecord.fromJson({ ...income('服务套餐', '轻写真'), credited_money: '599' })
const broken = BillRecord.fromJson({ ...income('服务套餐', '从清晨第一班船拍到晚上的四季漫游'), cash_in_money: null })

export const group: SceneGroup = {
  title: '钱包',
  scenes: [
    {
      name: 'BillItemView',
      height: 1150,
      view: (
        <States
          wide
          of={{
            收入: <BillItemView bill={income('服务套餐', '轻写真')} />,
            订单退款: <BillItemView bill={income('订单退款')} />,
            提现申请中: <BillItemView bill={withdrawal('提现申请中')} />,
            提现成功: <BillItemView bill={withdrawal('提现成功')} />,
            提现失败: <BillItemView bill={withdrawal('提现失败')} />,
            没有金额: <BillItemView bill={broken} />,
            免佣订单: <IncomeRecordView bill={directSale} />,
          }}
        />
      ),
    },
  ],
}
