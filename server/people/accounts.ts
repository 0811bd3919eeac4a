import { randomInt } from 'node:crypto'
import { Answer, closedAccount } from '../../src/agreed/answers.ts'
import { type Call, Refusal } from '../call.ts'
import { type Caller, callerOf, countFor } from '../callers.ts'
import { day, minute } from '../clock.ts'
import type { Ground } from '../ground.ts'
import { userRecord } from '../records/userRecord.ts'
import type { Account } from '../tables/people.ts'
import { blankAccount } from './blankAccount.ts'
import { usualNickname } from './nickname.ts'
import { isPassword } from './passwordHash.ts'
import { sealAddress } from './sealAddress.ts'
import { hashOfToken } from './sessions.ts'
import { Tries } from './tries.ts'
import { welcomeTicket } from './welcomeTicket.ts'

/** Most wrong passwords: `tries` for one account, `triesTogether` for all accounts from one IP address. */
const most = { tries: 10, triesTogether: 200 }

/** Without I, O, 0 and 1, which look alike. */
const codeSigns = 'ABCDEFGHJKLMNPQRSTUVWXYZ23456789'

/** Finds accounts by phone number, WeChat id or invitation code, opens new ones, and signs users in. */
export class Accounts {
  private readonly table
  private readonly byMobile
  private readonly byOpenid
  private readonly byCustomerCode
  private readonly byPhotographerCode
  /** By invitation code: the users who came with it. */
  readonly invitedWith
  private readonly tries

  constructor(private readonly server: Ground) {
    this.table = server.store.tables.accounts
    this.byMobile = this.table.indexBy((account) => account.mobile || undefined)
    this.byOpenid = this.table.indexBy((account) => account.wechatOpenid)
    this.byCustomerCode = this.table.indexBy((account) => account.customerCode)
    this.byPhotographerCode = this.table.indexBy((account) => account.photographerCode)
    this.invitedWith = this.table.indexBy((account) => account.invitedWith)
    this.tries = new Tries(server, most.tries, 10 * minute, most.triesTogether)
  }

  ofMobile(mobile: string): Account | undefined {
    return this.byMobile(mobile)[0]
  }

  /** Whether the owner of this number has last signed in from the caller's address. */
  isKnownHere(caller: Caller, mobile: string): boolean {
    const owner = this.ofMobile(mobile)
    return owner !== undefined && owner.lastAddress === this.addressOf(owner, caller)
  }

  /** The IP address of a login in a form that can only be compared. */
  private addressOf({ username }: Account, { address }: Caller) {
    return sealAddress(this.server.store, hashOfToken(`${username} ${address}`))
  }

  ofWechat(openid: string): Account | undefined {
    return this.byOpenid(openid)[0]
  }

  /** Same answer for an unknown number and a wrong password: it must not tell who has an account. */
  async ofPassword({ request }: Call, mobile: string, password: string): Promise<Account> {
    const caller = callerOf(request)
    const asked = this.ofMobile(mobile)
    this.tries.count(caller, mobile, this.isKnownHere(caller, mobile))
    const isRight = asked && (await isPassword(asked, password))
    // The password may have been changed while this one was checked.
    const account = this.ofMobile(mobile)
    if (!isRight || account?.password !== asked.password) throw new Refusal(Answer.wrongPassword, '账号或密码错误')
    this.tries.forgive(caller, mobile)
    return account
  }

  open(values: { mobile: string } & Partial<Account>): Account {
    const { store, ids, clock } = this.server
    const username = String(ids.nextNumber('account'))
    countFor(username)
    return store.inOneGo(() => {
      store.tables.tickets.put(welcomeTicket(ids.next('K'), username, clock.now()))
      return this.table.put({
        ...blankAccount,
        username,
        nickname: usualNickname(values.mobile),
        createdAt: clock.now(),
        ...values,
      })
    })
  }

  /** Signs a user in, and returns the user's own record: the answer to each kind of login. */
  letIn(account: Account, call: Call) {
    if (account.isBanned) throw new Refusal(Answer.noSuchUser, closedAccount)
    // `account` may be older than the stored one, which has changed while a password was checked.
    const present = this.table.get(account.username) ?? account
    countFor(account.username)
    const lastAddress = this.addressOf(account, callerOf(call.request))
    if (present.lastAddress !== lastAddress) this.table.put({ ...present, lastAddress })
    this.server.sessions.begin(account, call.reply)
    return userRecord(this.server, account, account)
  }

  ofCode(code: string, kind: 'customer' | 'photographer'): Account | undefined {
    return (kind === 'customer' ? this.byCustomerCode : this.byPhotographerCode)(code)[0]
  }

  /** The invitation codes of a user, for friends and for photographers. They are made at the first request. */
  withCodes(account: Account) {
    const customerCode = account.customerCode ?? this.newCode()
    const photographerCode = account.photographerCode ?? this.newCode()
    if (!account.customerCode || !account.photographerCode) {
      this.table.put({ ...account, customerCode, photographerCode })
    }
    return { customerCode, photographerCode }
  }

  private newCode(): string {
    for (;;) {
      const code = Array.from({ length: 6 }, () => codeSigns[randomInt(codeSigns.length)]).join('')
      if (!this.ofCode(code, 'customer') && !this.ofCode(code, 'photographer')) return code
    }
  }

  /**
   * Stores the invitation code of a new user. False: the code is unknown or the user's own, the user has one already, or the account is
   * older than a day.
   */
  acceptInvitation(newcomer: Account, code: string): boolean {
    const wanted = code.toUpperCase()
    const [inviter] = [...this.byCustomerCode(wanted), ...this.byPhotographerCode(wanted)]
    if (!inviter || inviter.username === newcomer.username || newcomer.invitedWith) return false
    if (this.server.clock.now() - newcomer.createdAt > day) return false
    this.table.put({ ...newcomer, invitedWith: wanted })
    return true
  }
}
