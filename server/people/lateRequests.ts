import { Answer } from '../../src/agreed/answers.ts'
import { type Call, Refusal } from '../call.ts'
import { minute } from '../clock.ts'
import type { Ground } from '../ground.ts'
import { ShortLived } from './shortLived.ts'

/**
 * Requests that arrive after newer ones. A phone gives up a request after half a minute without an answer, but a bad line may still deliver
 * it, when the user has decided otherwise.
 */
export class LateRequests {
  /** When the latest request of a session about a thing was sent, by the phone's clock. */
  private readonly latest: ShortLived<number>

  constructor(private readonly server: Ground) {
    this.latest = new ShortLived(server, 2 * minute)
  }

  /**
   * Refuses a request if its session has sent a newer one about the same thing. `thing` is what the last request decides, such as
   * `like w12`. Publishing and deleting decide the same: a late copy would else bring back what was deleted.
   */
  refuse(call: Call, thing: string) {
    const { sentAt } = call
    if (sentAt === undefined) return
    const key = `${this.server.sessions.idOf(call.request)} ${thing}`
    if (sentAt < (this.latest.get(key) ?? sentAt)) throw new Refusal(Answer.outdated, '您已有更新的操作，以最新的为准')
    this.latest.put(key, sentAt)
  }
}
