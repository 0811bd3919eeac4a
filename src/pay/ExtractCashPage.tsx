/*
 * Offers Alipay as the way to withdraw, on one page for the balance and on another for the
 * commission. Both show the amount and push a form with the title and type from `alipay`. The
 * balance page is given its `model` and refreshes the amount in it; the commission page is given
 * the amount and loads the payout account itself.
 */
import { useEffect } from 'react'
import { payModes } from '@/agreed/payModes'
import { RecordBloc } from '@/core/bloc/RecordBloc'
import { useOwned } from '@/core/bloc/useBloc'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { useRedraw } from '@/core/useRedraw'
import { AppImages } from '@/ui/AppImages'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { RowTile } from '@/ui/rows/RowTile'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { RecordPage } from '@/ui/visual/RecordPage'
import { useIsPageSeen } from '@/ui/visual/useIsPageSeen'
import type { AccountBalanceInfo, CommissionPayout } from './AccountBalanceInfo'
import styles from './ExtractCashPage.module.css'
import { PurseCard } from './PurseCard'
import { WalletApi } from './WalletApi'

interface ExtractCashPageProps {
  model: AccountBalanceInfo
}

interface ExtractCommissionPageProps {
  total_bill_cnt: string
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/extractCashPage': ExtractCashPageProps
    '/extractCommissionPage': ExtractCommissionPageProps
  }
}

const alipay = { title: '支付宝提现', pickup_type: payModes.alipay }

/** Asks how to withdraw the balance. */
export function ExtractCashPage({ model }: ExtractCashPageProps) {
  // Assigning to a field of `model` does not make React draw, so the effect below asks for it.
  const redraw = useRedraw()
  const isSeen = useIsPageSeen()
  // The balance may have changed: another phone may have withdrawn first.
  useEffect(() => {
    // Coming back from the form also counts as being seen, so the balance is fetched again then.
    if (!isSeen) return
    WalletApi.fetchBalance().then((latest) => {
      // Only the amount is copied. The object must stay the same one, and its `alipay_no` may be
      // newer than the caller's last load. Without an answer the old amount stays.
      if (latest) model.money_cnt = latest.money_cnt
      redraw()
    })
  }, [isSeen, model, redraw])
  return (
    <PageScaffold bar={<CommonAppBar title="提现" />} scrolls>
      <PurseCard label="账户余额" amount={model.money_cnt} />
      <Methods onAlipay={() => navigator.push(RouteTable.extractCashDetailPage, { ...alipay, model })} />
    </PageScaffold>
  )
}

/** Asks how to withdraw the commission. */
export function ExtractCommissionPage({ total_bill_cnt }: ExtractCommissionPageProps) {
  // The payout account is loaded before the form can open, so the form has the card and the phone
  // number from the start.
  const bloc = useOwned(() => new RecordBloc(WalletApi.fetchCommissionPayout))
  const open = (payout: CommissionPayout) =>
    navigator.push(RouteTable.extractCommissionDetailPage, { ...alipay, total_bill_cnt, payout })
  return (
    <RecordPage
      bloc={bloc}
      buildTopBar={() => <CommonAppBar title="提现" />}
      buildContent={(payout) => (
        <>
          <PurseCard label="我的佣金" amount={total_bill_cnt} />
          <Methods onAlipay={() => open(payout)} />
        </>
      )}
    />
  )
}

/**
 * Shared by both pages, which differ only in what a tap opens.
 */
const Methods = ({ onAlipay }: { onAlipay: () => void }) => (
  <section className={styles.methods}>
    <h2>提现方式</h2>
    <RowTile
      className={styles.method}
      leading={<img src={AppImages.paymentAlipay} alt="" />}
      middle={alipay.title}
      trailing={<img className={styles.arrow} src={AppImages.rightArrow} alt="" />}
      onTap={onAlipay}
    />
  </section>
)
