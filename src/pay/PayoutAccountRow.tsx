/*
 * Binds or unbinds an Alipay account through the pair of requests that the parent passes as
 * `binding`. A tap goes to `bind`, or through a confirmation to `unbind`. Both end in `change`,
 * which updates the row first and the parent second. If a step fails, `change` is not called and
 * the row stays as it was.
 */
import { useState } from 'react'
import { attempt } from '@/core/attempt'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { closeKeyboard } from '@/platform/closeKeyboard'
import { showToast } from '@/platform/showToast'
import { AlertDialogs } from '@/ui/dialogs/AlertDialogs'
import { sendStep } from '@/ui/dialogs/sendStep'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { PaymentService } from './PaymentService'
import { FormRow } from './WithdrawalForm'
import styles from './WithdrawalForm.module.css'

/** Requests that bind an Alipay account. Balance and commission have one each. */
export interface PayoutBinding {
  bind: (account: string) => Promise<ApiResponse>
  unbind: (account: string) => Promise<ApiResponse>
}

interface PayoutAccountRowProps {
  /** The user's id at Alipay. Empty: no account is bound. */
  account: string
  binding: PayoutBinding
  onChange: (account: string) => void
}

/** Shows whether an Alipay account is bound for withdrawals. A tap binds or unbinds it. */
export function PayoutAccountRow({ account, binding, onChange }: PayoutAccountRowProps) {
  // The prop only gives the first value. While the row stays mounted, a later change of `account`
  // does not show here.
  const [shown, setShown] = useState(account)
  const change = (next: string) => {
    setShown(next)
    onChange(next)
  }
  const tap = () => {
    closeKeyboard()
    if (shown) askToUnbind(() => unbind(shown, binding, change))
    else bind(binding, change)
  }
  return (
    <FormRow label="支付宝账号">
      <DebouncedTapArea className={styles.account} data-bound={shown ? '' : undefined} onTap={tap}>
        {shown ? '已绑定' : '请绑定支付宝'}
      </DebouncedTapArea>
    </FormRow>
  )
}

async function bind(binding: PayoutBinding, onChange: (account: string) => void) {
  const failed = '绑定失败,请重试'
  const user_id = ApiClient.currentUsername()
  const question = await sendStep({ send: () => ApiClient.get('/pay/alipay/bind_id/', { user_id }), failed })
  if (!question.ok) return
  // Any falsy account ends here with a toast, before a request goes to `binding`.
  const account = await attempt('authorizeAlipay', () => PaymentService.authorizeAlipay(String(question.data ?? '')))
  if (!account) return showToast('支付宝授权失败,请重试')
  const { ok } = await sendStep({ send: () => binding.bind(account), done: '支付宝绑定成功', failed })
  if (ok) onChange(account)
}

const askToUnbind = (onConfirm: () => void) =>
  AlertDialogs.showAlert({
    content: '解除支付宝绑定,您将不能进行提现操作',
    confirmText: '解绑',
    onConfirm,
  })

async function unbind(account: string, binding: PayoutBinding, onChange: (account: string) => void) {
  const failed = '解除支付宝绑定失败,请重试'
  // An unanswered request passes through untouched, so `sendStep` can still tell it from a
  // refusal. Otherwise the same `ret` goes on with the server's `errmsg`, or with `failed` if that
  // is empty.
  const send = async () => {
    const answer = await binding.unbind(account)
    // The usual texts of the codes, such as 无匹配数据, do not fit an account.
    return answer.isUnanswered ? answer : new ApiResponse(answer.ret, { errmsg: answer.body.errmsg || failed })
  }
  const { ok } = await sendStep({ send, done: '已解除支付宝绑定', failed })
  // The empty string means "not bound", so the row invites to bind again.
  if (ok) onChange('')
}
