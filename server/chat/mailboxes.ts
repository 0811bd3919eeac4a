import type { LocalServer } from '../app.ts'
import { day } from '../clock.ts'
import type { StoredFrame } from '../tables/chats.ts'
import type { ChatMedia } from './chatMedia.ts'
import { secondsText } from './frame.ts'

const keptAfterReceipt = 30 * day
/** Phones follow the server's clock, but none is exact. */
const clockTolerance = 5000
/** What comes later would appear above messages that the other has read by now. */
const lateness = 60_000

/** How a frame is filed. */
export interface Filing {
  /** Who gave the frame its `msgid`. */
  author?: string
  media?: string
  /** The session whose phone has it already. */
  receivedBy?: string
}

/** A frame without the id and time that the server gives. */
export interface FrameDraft {
  ctrl: string
  msgid?: string
  [key: string]: unknown
}

/** What each user's phones get: kept until a phone says that it has stored it, and for a month more. */
export class Mailboxes {
  private readonly table
  private readonly framesOf
  private readonly framesWith
  private lastStamp: number
  /** The last id that somebody's message got here instead of its own. */
  private readonly renamed = new Map<string, number>()

  constructor(
    private readonly server: LocalServer,
    private readonly media: ChatMedia,
  ) {
    this.table = server.store.tables.frames
    this.framesOf = this.table.indexBy((stored) => stored.owner)
    this.framesWith = this.table.indexBy((stored) => stored.media)
    this.lastStamp = this.table.all().reduce((last, { at }) => Math.max(last, at), 0)
    server.everyMinute(() => this.dropOld())
  }

  /** Microseconds since 1970, ascending, each given once. */
  nextStamp(): number {
    this.lastStamp = Math.max(this.server.clock.now() * 1000, this.lastStamp + 1)
    return this.lastStamp
  }

  /**
   * The id under which a message is passed on: its own, unless a wrong clock gave it or it comes late. What its author wrote
   * next stays below it.
   */
  idFor(msgid: string, author: string): string {
    if (this.isTimely(msgid) && Number(msgid) > (this.renamed.get(author) ?? 0)) return msgid
    const id = this.nextStamp()
    this.renamed.set(author, id)
    return String(id)
  }

  put(owner: string, draft: FrameDraft, { author, media, receivedBy }: Filing = {}): StoredFrame {
    const at = this.nextStamp()
    const keepsId = draft.msgid !== undefined && this.fits(draft.msgid, owner, author)
    const msgid = keepsId ? draft.msgid : this.freeId(owner, at)
    const frame = { ...draft, msgid, send_tm: secondsText(at) } as StoredFrame['frame']
    return this.table.put({ owner, frame, at, ...(media && { media }), receivedBy: receivedBy ? [receivedBy] : [] })
  }

  /** Oldest first: what the phone of a session lacks. */
  missing(owner: string, session: string): StoredFrame[] {
    return this.framesOf(owner)
      .filter(({ receivedBy }) => !receivedBy.includes(session))
      .sort((one, other) => one.at - other.at)
  }

  /** The tables of a phone are new: of the last week it has nothing, until it confirms it again. */
  forgetReceipts(owner: string, session: string) {
    const since = (this.server.clock.now() - 7 * day) * 1000
    for (const stored of this.framesOf(owner)) {
      const { at, receivedBy } = stored
      if (at < since || !receivedBy.includes(session)) continue
      this.table.put({ ...stored, receivedBy: receivedBy.filter((other) => other !== session) })
    }
  }

  /** No phone of the user has got such a frame yet that was sent to him. */
  isWaiting(owner: string, ctrl: string): boolean {
    return this.framesOf(owner).some(({ frame, receivedBy }) => frame.ctrl === ctrl && receivedBy.length === 0)
  }

  confirm(owner: string, msgid: string, session: string) {
    const stored = this.table.get(`${owner} ${msgid}`)
    if (!stored || stored.receivedBy.includes(session)) return
    this.table.put({ ...stored, receivedBy: [...stored.receivedBy, session] })
  }

  /** A phone keeps one row for an id: it must not be somebody else's there. An answer has the id of its question. */
  private fits(msgid: string, owner: string, author: string | undefined) {
    const holder = this.table.get(`${owner} ${msgid}`)
    if (holder && holder.frame.from !== author) return false
    return owner === author || this.isTimely(msgid)
  }

  private isTimely(msgid: string): boolean {
    const age = this.server.clock.now() - Number(msgid) / 1000
    return /^\d{16}$/.test(msgid) && age >= -clockTolerance && age <= lateness
  }

  private freeId(owner: string, stamp: number): string {
    let id = stamp
    while (this.table.has(`${owner} ${id}`)) id = this.nextStamp()
    return String(id)
  }

  private dropOld() {
    const limit = (this.server.clock.now() - keptAfterReceipt) * 1000
    const old = this.table.all().filter(({ at, receivedBy }) => at < limit && receivedBy.length > 0)
    this.server.store.inOneGo(() => {
      for (const { owner, frame } of old) this.table.remove(`${owner} ${frame.msgid}`)
    })
    for (const media of new Set(old.flatMap((stored) => stored.media ?? []))) {
      if (this.framesWith.count(media) === 0) this.media.remove(media)
    }
  }
}
