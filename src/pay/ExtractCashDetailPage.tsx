/*
 * Takes an amount and a payout account, and has the withdrawal confirmed by a code. Submitting
 * runs `faultIn` first, and a fault ends in a toast before any code is asked for. Otherwise
 * `confirmWithdrawal` receives the phone number, the request to send with the code, and the event
 * and page for afterwards.
 */
import { useState } from 'react'
import { fenOf, smallestWithdrawal } from '@/agreed/prices'
import { isValidMoney } from '@/agreed/validation'
import { CashExtractSubmittedEvent } from '@/core/eventBus'
import { RouteTable } from '@/core/RouteTable'
import { ApiClient } from '@/net/ApiClient'
import { showToast } from '@/platform/showToast'
import { AppTextField, TextInputKind } from '@/ui/controls/AppTextField'
import type { AccountBalanceInfo } from './AccountBalanceInfo'
import { confirmWithdrawal } from './confirmWithdrawal'
import { PayoutAccountRow, type PayoutBinding } from './PayoutAccountRow'
import { WalletApi } from './WalletApi'
import { FormRow, WithdrawalForm } from './WithdrawalForm'

interface ExtractCashDetailPageProps {
  title: string
  pickup_type: string
  /** Updated in place when another account is bound, because the pages below pass the same object on. */
  model: AccountBalanceInfo
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/extractCashDetailPage': ExtractCashDetailPageProps
  }
}

const binding: PayoutBinding = {
  bind: (user_id) => ApiClient.post('/pay/alipay/bind_id/', { user_id }),
  unbind: (user_id) => ApiClient.delete('/pay/alipay/bind_id/', { user_id }),
}

/** Withdraws a part of the balance. */
export function ExtractCashDetailPage({ title, pickup_type, model }: ExtractCashDetailPageProps) {
  const [amount, setAmount] = useState('')
  const submit = () => {
    // `model` is read at the time of the tap. An account that was bound a moment ago counts,
    // although writing to `model` draws nothing by itself.
    const fault = faultIn(amount, model)
    if (fault) return showToast(fault)
    confirmWithdrawal({
      mobile: model.mobile,
      // The amount goes out as it was typed: "60.5" is not padded to "60.50".
      send: (code) => WalletApi.withdraw(amount, pickup_type, code),
      event: new CashExtractSubmittedEvent(),
      home: RouteTable.myAccountPage,
    })
  }
  return (
    <WithdrawalForm title={title} onSubmit={submit}>
      <FormRow label="提现金额">
        <AppTextField
          value={amount}
          onChange={setAmount}
          kind={TextInputKind.decimal}
          hint="请输入提现金额"
          size={15}
          showDivider={false}
        />
      </FormRow>
      <PayoutAccountRow
        account={model.alipay_no}
        binding={binding}
        onChange={(alipay_no) => Object.assign(model, { alipay_no })}
      />
    </WithdrawalForm>
  )
}

/**
 * Returns the text of the first fault, or undefined if there is none. The format is checked first,
 * because the later checks turn the text into numbers.
 */
function faultIn(amount: string, { alipay_no, money_cnt }: AccountBalanceInfo): string | undefined {
  if (!isValidMoney(amount)) return '请检查提现金额!'
  if (!alipay_no) return '请填写相关信息'
  // An amount that `fenOf` cannot convert counts as 0, and is refused here.
  if ((fenOf(amount) ?? 0) < smallestWithdrawal) return '提现金额不能小于0.1元,请重新输入'
  // The exact balance may be withdrawn: of 100.1, "100.1" passes and "100.11" does not. A balance
  // that is not a number refuses every amount, as comparing with NaN is false.
  return Number(amount) <= Number(money_cnt) ? undefined : '您输入的金额有误'
}
