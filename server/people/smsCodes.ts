import { Answer } from '../../src/agreed/answers.ts'
import { type Call, Refusal } from '../call.ts'
import { type Caller, callerOf } from '../callers.ts'
import { hour, minute, timeText } from '../clock.ts'
import type { Ground } from '../ground.ts'
import type { TextMessage } from '../pages/smsPage.ts'
import type { Accounts } from './accounts.ts'
import { ShortLived } from './shortLived.ts'
import { Tries } from './tries.ts'

type SmsPurpose = 'login' | 'registration' | 'reset' | 'wechat' | 'withdrawal'

/** Limits for an hour, for each phone number; `together`: for all numbers, from one IP address. */
const most = { wrong: 10, sent: 5, together: 3000 }
const keptMessages = 20
/** The same for all, as no message is really sent. It works only for a number that has asked for a code. */
const demoCode = '123456'

/** Codes sent by text message. Each works once, for its number and purpose. */
export class SmsCodes {
  /** Latest first. */
  readonly messages: TextMessage[] = []
  /** By purpose and number: when the code was sent. */
  private readonly codes: ShortLived<number>
  private readonly tries
  private readonly requests

  constructor(private readonly server: Ground & { accounts: Accounts }) {
    this.codes = new ShortLived(server, 5 * minute)
    this.tries = new Tries(server, most.wrong, hour, most.together)
    this.requests = new Tries(server, most.sent, hour, most.together)
  }

  /** Sends a code. Within a minute after an unused one, it sends none. */
  send({ request }: Call, mobile: string, purpose: SmsPurpose) {
    if (!/^1\d{10}$/.test(mobile)) throw new Refusal(Answer.notAMobile, '手机号错误')
    const now = this.server.clock.now()
    const key = `${purpose} ${mobile}`
    const before = this.codes.get(key)
    if (before && now - before < minute) return
    this.count(this.requests, callerOf(request), mobile)
    this.codes.put(key, now)
    this.messages.unshift({
      mobile,
      text: `【Quovix】验证码 ${demoCode}，5分钟内有效。`,
      sentAt: timeText(now).slice(5, 16),
    })
    this.messages.splice(keptMessages)
  }

  /** Checks a code and uses it up. Call it last: another mistake in the form must not cost the user the code. */
  use(call: Call, mobile: string, purpose: SmsPurpose, code: string) {
    this.check(call, mobile, purpose, code)
    this.end(mobile, purpose)
  }

  /** Checks a code, which stays valid. */
  check({ request }: Call, mobile: string, purpose: SmsPurpose, code: string) {
    const key = `${purpose} ${mobile}`
    if (!this.codes.get(key)) throw new Refusal(Answer.expiredCode, '短信验证码过期')
    const caller = callerOf(request)
    this.count(this.tries, caller, mobile)
    if (code !== demoCode) throw new Refusal(Answer.wrongCode, '短信验证码错误')
    this.tries.forgive(caller, mobile)
    // The code has arrived, so the phone is the user's own: what was sent so far no longer counts for the limit.
    this.requests.forgive(caller, mobile)
  }

  private count(tries: Tries, caller: Caller, mobile: string) {
    tries.count(caller, mobile, this.server.accounts.isKnownHere(caller, mobile))
  }

  end(mobile: string, purpose: SmsPurpose) {
    this.codes.remove(`${purpose} ${mobile}`)
  }
}
