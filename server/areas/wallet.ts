import { randomBytes } from 'node:crypto'
import { Answer } from '../../src/agreed/answers.ts'
import { payModes } from '../../src/agreed/payModes.ts'
import { fenOf, smallestWithdrawal } from '../../src/agreed/prices.ts'
import { Refusal } from '../call.ts'
import { timeText } from '../clock.ts'
import type { LocalServer } from '../LocalServer.ts'
import { moneyText } from '../money/moneyTexts.ts'
import { sign } from '../money/signature.ts'
import { incomeRecord, withdrawalRecord } from '../records/billRecord.ts'

/** A user's balance, bills, withdrawals and coupons. */
export function walletArea(server: LocalServer) {
  const { clock, ledger, withdrawals, smsCodes, relations, trades } = server

  server.on('GET', '/usr/camerist_bill/', 'user', ({ me }) => ({
    money_cnt: moneyText(ledger.holds(`balance ${me.username}`)),
    wechat_no: '',
    alipay_no: withdrawals.accountOf(me.username, 'balance'),
    other_no: '',
    mobile: me.mobile,
  }))

  server.on('GET', '/usr/pickup_sms/', 'user', (call) => {
    withdrawals.refuseSecond(call.me.username)
    smsCodes.send(call, call.me.mobile, 'withdrawal')
  })

  server.on('POST', '/usr/camerist_bill/', 'user', (call) => {
    const { username, mobile } = call.me
    const amount = fenOf(call.text('ori_pickup_money', 12))
    if (amount === undefined || amount < smallestWithdrawal) throw new Refusal(Answer.unfit, '提现金额有误')
    if (call.text('pickup_type') !== payModes.alipay) throw new Refusal(Answer.unfit, '暂只支持提现到支付宝')
    const code = call.text('sms_code')
    withdrawals.ask(username, 'balance', amount, () => smsCodes.use(call, mobile, 'withdrawal', code))
  })

  server.on('GET', '/usr/bill_detail/', 'user', ({ me: { username } }) => {
    const income = ledger.income(`balance ${username}`).map((transfer) => ({
      at: transfer.at,
      record: incomeRecord(server, transfer),
    }))
    const taken = withdrawals
      .of(username, 'balance')
      .map((withdrawal) => ({ at: withdrawal.askedAt, record: withdrawalRecord(withdrawal) }))
    const bills = [...income, ...taken].sort((one, other) => other.at - one.at)
    return bills.flatMap(({ record }) => record ?? [])
  })

  /** A signed request for Alipay, which asks the user for consent, and then tells the user's id there. */
  server.on('GET', '/pay/alipay/bind_id/', 'user', ({ me }) => {
    const question = {
      apiname: 'com.alipay.account.auth',
      app_id: 'quovix',
      target_id: me.username,
      nonce: randomBytes(8).toString('hex'),
      timestamp: String(clock.now()),
    }
    return String(new URLSearchParams(sign(question, trades.secret)))
  })

  server.on('POST', '/pay/alipay/bind_id/', 'user', (call) => {
    server.lateRequests.refuse(call, 'balance account')
    withdrawals.bind({ username: call.me.username, purse: 'balance', account: call.text('user_id') })
  })

  server.on('DELETE', '/pay/alipay/bind_id/', 'user', (call) => {
    server.lateRequests.refuse(call, 'balance account')
    withdrawals.unbind(call.me.username, 'balance')
  })

  server.on('GET', '/activity/my_tickets/', 'user', ({ me }) =>
    relations.ticketsOf(me.username).map(({ id, title, expiresAt, picture }) => ({
      ticket_id: id,
      title,
      expire_tm: timeText(expiresAt),
      // Phones show the last value, so `img` stays last.
      img: picture,
    })),
  )
}
