import { Refusal } from '../call.ts'
import { minute, timeText } from '../clock.ts'
import type { Ground } from '../ground.ts'
import type { TextMessage } from '../pages/smsPage.ts'
import { ShortLived } from './shortLived.ts'

export type SmsPurpose = 'login' | 'registration' | 'reset' | 'wechat' | 'withdrawal'

interface SentCode {
  sentAt: number
  wrongTries: number
}

const allowedTries = 5
const keptMessages = 20
/** Nobody gets these messages, so everybody knows the code. It counts only for those who asked for one. */
const demoCode = '123456'

/** Codes sent to phones. Each counts once, for its number and purpose. */
export class SmsCodes {
  /** Latest first. */
  readonly messages: TextMessage[] = []
  private readonly codes: ShortLived<SentCode>

  constructor(private readonly server: Ground) {
    this.codes = new ShortLived(server, 5 * minute)
  }

  /** Within a minute after a code that still waits to be used, nothing new is sent. */
  send(mobile: string, purpose: SmsPurpose) {
    if (!/^1\d{10}$/.test(mobile)) throw new Refusal('4007', '手机号错误')
    const now = this.server.clock.now()
    const key = `${purpose} ${mobile}`
    const before = this.codes.get(key)
    if (before && now - before.sentAt < minute) return
    this.codes.put(key, { sentAt: now, wrongTries: 0 })
    this.messages.unshift({
      mobile,
      text: `【Quovix】验证码 ${demoCode}，5分钟内有效。`,
      sentAt: timeText(now).slice(5, 16),
    })
    this.messages.splice(keptMessages)
  }

  /** Uses the code up, so ask last: what else is wrong with a form must not cost its code. */
  use(mobile: string, purpose: SmsPurpose, code: string) {
    const key = `${purpose} ${mobile}`
    const sent = this.codes.get(key)
    if (!sent || sent.wrongTries >= allowedTries) throw new Refusal('4003', '短信验证码过期')
    if (code !== demoCode) {
      sent.wrongTries++
      throw new Refusal('4002', '短信验证码错误')
    }
    this.codes.remove(key)
  }
}
