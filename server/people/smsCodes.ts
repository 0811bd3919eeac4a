import { Answer } from '../../src/agreed/answers.ts'
import { type Call, Refusal } from '../call.ts'
import { callerOf } from '../callers.ts'
import { hour, minute, timeText } from '../clock.ts'
import type { Ground } from '../ground.ts'
import type { TextMessage } from '../pages/smsPage.ts'
import { ShortLived } from './shortLived.ts'
import { Tries } from './tries.ts'

type SmsPurpose = 'login' | 'registration' | 'reset' | 'wechat' | 'withdrawal'

/** In an hour. For each number; `together`: for all numbers, from one address. */
const most = { wrong: 10, sent: 5, together: 3000 }
const keptMessages = 20
/** Nobody gets these messages, so everybody knows the code. It counts only for those who asked for one. */
const demoCode = '123456'

/** Codes sent to phones. Each counts once, for its number and purpose. */
export class SmsCodes {
  /** Latest first. */
  readonly messages: TextMessage[] = []
  /** When they were sent. */
  private readonly codes: ShortLived<number>
  private readonly tries
  private readonly requests

  constructor(private readonly server: Ground) {
    this.codes = new ShortLived(server, 5 * minute)
    this.tries = new Tries(server, most.wrong, hour, most.together)
    this.requests = new Tries(server, most.sent, hour, most.together)
  }

  /** Within a minute after a code that still waits to be used, nothing new is sent. */
  send({ request }: Call, mobile: string, purpose: SmsPurpose) {
    if (!/^1\d{10}$/.test(mobile)) throw new Refusal(Answer.notAMobile, '手机号错误')
    const now = this.server.clock.now()
    const key = `${purpose} ${mobile}`
    const before = this.codes.get(key)
    if (before && now - before < minute) return
    this.requests.count(callerOf(request), mobile)
    this.codes.put(key, now)
    this.messages.unshift({
      mobile,
      text: `【Quovix】验证码 ${demoCode}，5分钟内有效。`,
      sentAt: timeText(now).slice(5, 16),
    })
    this.messages.splice(keptMessages)
  }

  /** Uses the code up, so ask last: what else is wrong with a form must not cost its code. */
  use(call: Call, mobile: string, purpose: SmsPurpose, code: string) {
    this.check(call, mobile, purpose, code)
    this.end(mobile, purpose)
  }

  /** The code goes on counting. */
  check({ request }: Call, mobile: string, purpose: SmsPurpose, code: string) {
    const key = `${purpose} ${mobile}`
    if (!this.codes.get(key)) throw new Refusal(Answer.expiredCode, '短信验证码过期')
    const caller = callerOf(request)
    this.tries.count(caller, mobile)
    if (code !== demoCode) throw new Refusal(Answer.wrongCode, '短信验证码错误')
    this.tries.forgive(caller, mobile)
    // The phone is his own: he may have as many as he uses.
    this.requests.forgive(caller, mobile)
  }

  end(mobile: string, purpose: SmsPurpose) {
    this.codes.remove(`${purpose} ${mobile}`)
  }
}
