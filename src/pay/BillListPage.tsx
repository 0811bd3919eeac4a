/*
 * Shows the statement of account, and turns each bill into lines of text. The title of a bill
 * picks a builder from `linesOf`, the builder fills a `BillLines`, and `BillLinesView` draws it
 * without knowing the kind of bill. `IncomeRecordView` uses the same builders for the list of
 * direct sales.
 */
import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { useOwned } from '@/core/bloc/useBloc'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import styles from './BillListPage.module.css'
import type { BillRecord } from './BillRecord'
import { WalletLists } from './WalletApi'

/** The statement of account: all income and withdrawals of the balance. */
export function BillListPage() {
  // Withdrawals and income have no number field in common, so the bill object itself is the id.
  const bloc = useOwned(
    () => new PagedListBloc<BillRecord>(new WalletLists(), '/usr/bill_detail/', { idOf: (bill) => bill }),
  )
  return (
    <RefreshListPage
      bloc={bloc}
      buildTopBar={() => <CommonAppBar title="收支明细" />}
      pullUpEnabled={false}
      emptyText="您还没有收支明细~~"
      buildItem={(bill) => <BillItemView bill={bill} />}
    />
  )
}

/** The texts of a bill. */
interface BillLines {
  serials: string[]
  title: string | undefined
  /** In front of the amount. */
  sign: '+' | '-' | ''
  /**
   * If undefined, an error text is shown in its place.
   */
  amount: string | undefined
  sums?: string[]
  time: string | undefined
  fee?: string
}

/**
 * The default stands in for undefined only: a missing sum becomes ¥--.
 */
const yuan = (amount = '--') => `¥${amount}`

/**
 * The amount is the sum before the fee. With 100.00 asked for and 98.00 left, the lines show
 * 100.00 and a fee of 2.00.
 */
const withdrawal = (bill: BillRecord, sign: BillLines['sign']): BillLines => ({
  serials: [`交易号：${bill.pickup_num ?? ''}`],
  title: bill.bill_title,
  sign,
  amount: bill.ori_pickup_money,
  time: bill.pickup_tm,
  fee: `手续费：${bill.pickupFee ?? '--'}`,
})

const income = (bill: BillRecord, num: string, sums: string[]): BillLines => ({
  serials: [`订单号：${bill.order_id ?? ''}`, `${num}：${bill.cash_in_num ?? ''}`],
  title: bill.bill_title,
  sign: '+',
  amount: bill.cash_in_money,
  sums: [`订单总额：${yuan(bill.total_price)}`, ...sums],
  time: bill.cash_in_tm,
})

/**
 * `title` comes after the spread, because it has to replace the bill title that `income` has set.
 */
const ofPackage = (bill: BillRecord, ...sums: string[]): BillLines => ({
  ...income(bill, '收入流水号', [`服务佣金：${yuan(bill.commission)}`, ...sums]),
  title: bill.package_title,
})

/**
 * The keys must equal the server's `bill_title` to the letter.
 */
const linesOf: Record<string, ((bill: BillRecord) => BillLines) | undefined> = {
  提现申请中: (bill) => withdrawal(bill, '-'),
  提现成功: (bill) => {
    const lines = withdrawal(bill, '-')
    return { ...lines, serials: [...lines.serials, `提现流水号：${bill.trade_no ?? ''}`] }
  },
  提现失败: (bill) => withdrawal(bill, ''),
  服务套餐: (bill) => ofPackage(bill),
  订单退款: (bill) => income(bill, '退款流水号', []),
}

export function BillItemView({ bill }: { bill: BillRecord }) {
  // A title without a builder gives undefined, and the item draws nothing.
  const lines = linesOf[bill.bill_title ?? '']?.(bill)
  return lines && <BillLinesView {...lines} />
}

/** A direct sale, on which the photographer pays no commission: also shows how much was saved. */
export function IncomeRecordView({ bill }: { bill: BillRecord }) {
  if (bill.bill_title !== '服务套餐') return null
  const { commission, credited_money } = bill
  const credited = credited_money ? [`实际到账：${yuan(credited_money)}`] : []
  // The same difference appears twice: as the commission, in the lines of `ofPackage`, and as the
  // sum saved.
  return <BillLinesView {...ofPackage(bill, `佣金减免：${yuan(commission)}`, ...credited)} />
}

/**
 * Serials and sums are their own React keys, so the texts within one bill must differ. Their
 * labels see to that.
 */
const BillLinesView = ({ serials, title, sign, amount, sums = [], time, fee }: BillLines) => (
  <article className={styles.bill} data-sign={sign}>
    {serials.map((serial) => (
      <small key={serial}>{serial}</small>
    ))}
    <header>
      <h2>{title}</h2>
      <strong data-faulty={amount === undefined || undefined}>
        {sign}
        {amount ?? '数据错误,请联系客服'}
      </strong>
    </header>
    {sums.map((sum) => (
      <p key={sum}>{sum}</p>
    ))}
    <footer>
      <time>{time}</time>
      {fee}
    </footer>
  </article>
)
