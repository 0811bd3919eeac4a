/*
 * Withdraws the commission as one sum, which is shown but cannot be edited and is not part of the
 * request. Submitting checks the account, then the smallest sum, and leaves the code and the
 * sending to `confirmWithdrawal`. Binding an account writes it into `payout`, where the next
 * submit finds it.
 */
import { payModes } from '@/agreed/payModes'
import { fenOf, smallestWithdrawal } from '@/agreed/prices'
import { ActivityCashSubmittedEvent } from '@/core/eventBus'
import { RouteTable } from '@/core/RouteTable'
import { ApiClient } from '@/net/ApiClient'
import { showToast } from '@/platform/showToast'
import type { CommissionPayout } from './AccountBalanceInfo'
import { confirmWithdrawal } from './confirmWithdrawal'
import { PayoutAccountRow, type PayoutBinding } from './PayoutAccountRow'
import { WalletApi } from './WalletApi'
import { FormRow, WithdrawalForm } from './WithdrawalForm'
import styles from './WithdrawalForm.module.css'

interface ExtractCommissionDetailPageProps {
  title: string
  pickup_type: string
  /**
   * As the page before had it: this page does not load it again.
   */
  total_bill_cnt: string
  /** Updated in place when another account is bound, because the page below passes the same object on. */
  payout: CommissionPayout
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/extractCommissionDetailPage': ExtractCommissionDetailPageProps
  }
}

const binding: PayoutBinding = {
  bind: (pickup_card) => ApiClient.post('/activity/bind_pickup_card/', { pickup_card, pickup_type: payModes.alipay }),
  // Takes no account id, unlike the unbinding for the balance.
  unbind: () => ApiClient.delete('/activity/bind_pickup_card/'),
}

/** Withdraws the whole commission. */
export function ExtractCommissionDetailPage(props: ExtractCommissionDetailPageProps) {
  const { title, pickup_type, total_bill_cnt, payout } = props
  const submit = () => {
    // Read at each tap, so a newly bound account counts. The request then uses this card, even if
    // `payout` changes while the code is awaited.
    const { pickup_card, mobile = '' } = payout
    if (!pickup_card) return showToast('请绑定支付宝')
    // A sum that cannot be converted counts as 0 and is refused, as is "0.00".
    if ((fenOf(total_bill_cnt) ?? 0) < smallestWithdrawal) return showToast('提现金额不能小于0.1元')
    confirmWithdrawal({
      mobile,
      send: (code) => WalletApi.withdrawCommission(pickup_card, pickup_type, code),
      event: new ActivityCashSubmittedEvent(),
      home: RouteTable.myCommissionPage,
    })
  }
  return (
    <WithdrawalForm title={title} onSubmit={submit}>
      <FormRow label="提现金额">
        <p className={styles.amount}>¥{total_bill_cnt}</p>
      </FormRow>
      <PayoutAccountRow
        account={payout.pickup_card ?? ''}
        binding={binding}
        onChange={(pickup_card) => Object.assign(payout, { pickup_card })}
      />
    </WithdrawalForm>
  )
}
