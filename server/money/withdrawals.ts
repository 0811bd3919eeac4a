import { Answer } from '../../src/agreed/answers.ts'
import { officialNotices } from '../../src/agreed/officialNotices.ts'
import { Refusal } from '../call.ts'
import type { Notices } from '../chat/notices.ts'
import { timeText } from '../clock.ts'
import type { Ground } from '../ground.ts'
import type { PayoutAccount, Withdrawal } from '../tables/money.ts'
import type { Account } from '../tables/people.ts'
import type { Ledger } from './ledger.ts'

type OwnPurse = Withdrawal['purse']

/** Money on its way out of a purse. Staff decide on each; until then it lies aside. */
export class Withdrawals {
  private readonly table
  private readonly accounts
  private readonly byUser

  constructor(private readonly server: Ground & { ledger: Ledger; notices: Notices }) {
    this.table = server.store.tables.withdrawals
    this.accounts = server.store.tables.payoutAccounts
    this.byUser = this.table.indexBy((withdrawal) => withdrawal.username)
  }

  of(username: string, purse: OwnPurse): Withdrawal[] {
    return this.byUser(username).filter((withdrawal) => withdrawal.purse === purse)
  }

  /** Of either purse: staff decide by user. */
  waitingOf(username: string): Withdrawal | undefined {
    return this.byUser(username).find(({ state }) => state === 'waiting')
  }

  /** Oldest first. */
  waiting(): Withdrawal[] {
    return this.table.all().filter(({ state }) => state === 'waiting')
  }

  accountOf(username: string, purse: OwnPurse): string {
    return this.accounts.get(`${purse} ${username}`)?.account ?? ''
  }

  bind(account: PayoutAccount) {
    if (!/^\d{1,16}$/.test(account.account)) throw new Refusal(Answer.unfit, '支付宝账号有误')
    this.accounts.put(account)
  }

  unbind(username: string, purse: OwnPurse) {
    const waiting = this.waitingOf(username)
    if (waiting?.purse === purse) throw new Refusal(Answer.notAllowed, '您的上一笔提现正在审核')
    this.accounts.remove(`${purse} ${username}`)
  }

  /** One at a time. Also checked before a code is sent, or the user would type it in vain. */
  refuseSecond(username: string) {
    if (this.waitingOf(username)) throw new Refusal(Answer.notAllowed, '您的上一笔提现正在审核')
  }

  /** `confirm` comes after all other checks and may refuse: what else is wrong must not cost a code. */
  ask(username: string, purse: OwnPurse, amount: number, confirm: () => void): Withdrawal {
    const { store, clock, ledger } = this.server
    const account = this.accountOf(username, purse)
    this.refuseSecond(username)
    if (!account) throw new Refusal(Answer.notAllowed, '请先绑定支付宝账号')
    if (amount <= 0 || ledger.holds(`${purse} ${username}`) < amount) throw new Refusal(Answer.notAllowed, '余额不足')
    confirm()
    return store.inOneGo(() => {
      const num = ledger.nextNumber()
      ledger.move(`withdrawal ${num}`, `${purse} ${username}`, `withdrawal ${num}`, amount)
      return this.table.put({ num, username, purse, amount, account, askedAt: clock.now(), state: 'waiting' })
    })
  }

  /**
   * Banned users cannot ask themselves, or bind an account: one that is bound for either purse gets the money of both. What the staff have
   * refused since the ban stays in the purse.
   */
  askForBanned({ username, bannedAt = 0 }: Account) {
    const { ledger } = this.server
    const account = this.accountOf(username, 'balance') || this.accountOf(username, 'reward')
    if (!account) return
    for (const purse of ['balance', 'reward'] as const) {
      const refused = this.of(username, purse).filter(({ num }) => (ledger.timeOf(`refused ${num}`) ?? 0) > bannedAt)
      const left = refused.reduce((rest, { amount }) => rest - amount, ledger.holds(`${purse} ${username}`))
      if (left <= 0 || this.waitingOf(username)) continue
      if (!this.accountOf(username, purse)) this.bind({ username, purse, account })
      this.ask(username, purse, left, () => {})
    }
  }

  decide(withdrawal: Withdrawal, isAllowed: boolean): Withdrawal {
    const { store, ledger, notices, clock } = this.server
    const { num, username, purse, amount } = withdrawal
    return store.inOneGo(() => {
      if (this.table.get(num)?.state !== 'waiting') throw new Refusal(Answer.outdated, '该提现已处理')
      const to = isAllowed ? 'outside' : (`${purse} ${username}` as const)
      ledger.move(`${isAllowed ? 'paid' : 'refused'} ${num}`, `withdrawal ${num}`, to, amount)
      const type = isAllowed ? officialNotices.paidOut : officialNotices.notPaidOut
      notices.tell(username, 'system', { type, tm: timeText(clock.now()) })
      const tradeNo = isAllowed ? { tradeNo: ledger.nextNumber() } : {}
      return this.table.put({ ...withdrawal, ...tradeNo, state: isAllowed ? 'paid' : 'refused' })
    })
  }
}
