import { randomInt } from 'node:crypto'
import { Answer, closedAccount } from '../../src/agreed/answers.ts'
import { type Call, Refusal } from '../call.ts'
import { type Caller, callerOf } from '../callers.ts'
import { day, minute } from '../clock.ts'
import type { Ground } from '../ground.ts'
import { userRecord } from '../records/userRecord.ts'
import type { Account } from '../tables/people.ts'
import { blankAccount } from './blankAccount.ts'
import { usualNickname } from './nickname.ts'
import { isPassword } from './passwordHash.ts'
import { hashOfToken } from './sessions.ts'
import { Tries } from './tries.ts'
import { welcomeTicket } from './welcomeTicket.ts'

/** Wrong passwords. */
const most = { tries: 10, triesTogether: 200 }

/** Without those that are read as others. */
const codeSigns = 'ABCDEFGHJKLMNPQRSTUVWXYZ23456789'

/** The address of a login, as a hash: it is only compared. */
const addressHash = ({ username }: Account, { address }: Caller) => hashOfToken(`${username} ${address}`)

/** Finds accounts by what their owners come with, opens new ones, and lets people in. */
export class Accounts {
  private readonly table
  private readonly byMobile
  private readonly byOpenid
  private readonly byCustomerCode
  private readonly byPhotographerCode
  /** Who came with a code. */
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

  ofWechat(openid: string): Account | undefined {
    return this.byOpenid(openid)[0]
  }

  /** An unknown number sounds like a wrong password. */
  async ofPassword({ request }: Call, mobile: string, password: string): Promise<Account> {
    const caller = callerOf(request)
    const asked = this.ofMobile(mobile)
    this.tries.count(caller, mobile, asked && asked.lastAddress === addressHash(asked, caller))
    const isRight = asked && (await isPassword(asked, password))
    // It may have got a new password meanwhile.
    const account = this.ofMobile(mobile)
    if (!isRight || account?.password !== asked.password) throw new Refusal(Answer.wrongPassword, '账号或密码错误')
    this.tries.forgive(caller, mobile)
    return account
  }

  open(values: { mobile: string } & Partial<Account>): Account {
    const { store, ids, clock } = this.server
    const username = String(ids.nextNumber('account'))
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

  /** Begins a session. The own record is the answer to each way in. */
  letIn(account: Account, call: Call) {
    if (account.isBanned) throw new Refusal(Answer.noSuchUser, closedAccount)
    // `account` may be older than the stored one, which has changed while a password was checked.
    const present = this.table.get(account.username) ?? account
    const lastAddress = addressHash(account, callerOf(call.request))
    if (present.lastAddress !== lastAddress) this.table.put({ ...present, lastAddress })
    this.server.sessions.begin(account, call.reply)
    return userRecord(this.server, account, account)
  }

  /** Whose code it is. */
  ofCode(code: string, kind: 'customer' | 'photographer'): Account | undefined {
    return (kind === 'customer' ? this.byCustomerCode : this.byPhotographerCode)(code)[0]
  }

  /** What somebody invites friends and photographers with: made when he first asks for them. */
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

  /** Notes by whose code a newcomer came. False: the code is unknown or his own, or it comes second or too late. */
  acceptInvitation(newcomer: Account, code: string): boolean {
    const wanted = code.toUpperCase()
    const [inviter] = [...this.byCustomerCode(wanted), ...this.byPhotographerCode(wanted)]
    if (!inviter || inviter.username === newcomer.username || newcomer.invitedWith) return false
    if (this.server.clock.now() - newcomer.createdAt > day) return false
    this.table.put({ ...newcomer, invitedWith: wanted })
    return true
  }
}
