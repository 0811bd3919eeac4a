import { day, hour } from '../clock.ts'
import type { Ground } from '../ground.ts'
import { field } from '../store/RecordFile.ts'
import type { Letter } from '../tables/chats.ts'
import type { ChatMedia } from './chatMedia.ts'
import { type Frame, secondsText } from './frame.ts'

const keptAfterReceipt = 30 * day
/** Phones follow the server's clock, but none is exact. */
const clockTolerance = 5000
/** What comes later would appear above messages that the other has read by now. */
const lateness = 60_000

/** What conditions ask of a letter: no phone has it yet. */
const isNew = "json_array_length(value, '$.receivedBy') = 0"
/** Letters that are read at a time. */
const handful = 200
/** Old letters that go in a minute. Everybody waits meanwhile, and a busy hour holds a million. */
const mostDropped = 5000

/** How a frame is filed. */
export interface Filing {
  /** Who gave the frame its `msgid`. */
  author?: string
  media?: string
  /** The session whose phone has it already. */
  receivedBy?: string
  /** For news that say the same to everybody. */
  messageId?: string
}

/** A frame without the id and time that the server gives. */
export interface FrameDraft {
  ctrl: string
  msgid?: string
  [key: string]: unknown
}

/** A letter with what it says. */
export interface StoredFrame {
  owner: string
  frame: Frame & { send_tm: string }
  media?: string
}

/** What each user's phones get: kept until a phone says that it has stored it, and for a month more. */
export class Mailboxes {
  private readonly letters
  private readonly messages
  private lastStamp: number
  private lastClearance = 0
  /** The last id that somebody's message got here instead of its own. */
  private readonly renamed = new Map<string, number>()

  constructor(
    private readonly server: Ground,
    private readonly media: ChatMedia,
  ) {
    this.letters = server.store.tables.letters
    this.messages = server.store.tables.messages
    this.lastStamp = this.letters.find(`true order by ${field('at')} desc limit 1`)[0]?.at ?? 0
    server.errands.everyMinute(() => this.dropOld())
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

  /** One message for all of them. */
  put(owners: readonly string[], draft: FrameDraft, filing: Filing = {}): StoredFrame[] {
    if (owners.length === 0) return []
    const { author, media, receivedBy, messageId = String(this.nextStamp()) } = filing
    const { msgid: wanted, ...frame } = draft
    const message = { id: messageId, frame, ...(media && { media }) }
    return this.server.store.inOneGo(() => {
      this.messages.put(message)
      return owners.map((owner) => {
        const at = this.nextStamp()
        const keepsId = wanted !== undefined && this.fits(wanted, owner, author)
        const msgid = keepsId ? wanted : this.freeId(owner, at)
        const letter = { owner, msgid, messageId: message.id, at, receivedBy: receivedBy ? [receivedBy] : [] }
        this.letters.put(letter)
        return this.open(letter, message)
      })
    })
  }

  find(owner: string, msgid: string): StoredFrame | undefined {
    const letter = this.letters.get(`${owner} ${msgid}`)
    return letter && this.open(letter)
  }

  /** Takes something back that has lost its meaning. */
  remove(owner: string, msgid: string) {
    const letter = this.letters.get(`${owner} ${msgid}`)
    if (letter) this.throwAway([letter])
  }

  /** Oldest first: what the phone of a session lacks. It reads on as it is asked to: somebody may have been away for long. */
  *missing(owner: string, session: string): Generator<StoredFrame, void> {
    const next = `${field('owner')} = ? and ${field('at')} > ? and instr(value, ?) = 0 order by ${field('at')} limit ${handful}`
    let letters: Letter[] = []
    do {
      letters = this.letters.find(next, owner, String(letters.at(-1)?.at ?? ''), session)
      // All at once: until the last one's turn comes, its message may have been taken back.
      yield* letters.map((letter) => this.open(letter))
    } while (letters.length > 0)
  }

  /** The tables of a phone are new: it gets all that is kept once more. */
  forgetReceipts(owner: string, session: string) {
    const since = String((this.server.clock.now() - keptAfterReceipt) * 1000)
    const received = `${field('owner')} = ? and ${field('at')} >= ? and instr(value, ?) > 0`
    for (const letter of this.letters.find(received, owner, since, session)) {
      this.letters.put({ ...letter, receivedBy: letter.receivedBy.filter((other) => other !== session) })
    }
  }

  /** No phone of the user has got this message yet. */
  isWaiting(owner: string, messageId: string): boolean {
    const waiting = `${field('owner')} = ? and ${field('messageId')} = ? and ${isNew}`
    return this.letters.count(waiting, owner, messageId) > 0
  }

  confirm(owner: string, msgid: string, session: string) {
    const letter = this.letters.get(`${owner} ${msgid}`)
    if (!letter || letter.receivedBy.includes(session)) return
    this.letters.put({ ...letter, receivedBy: [...letter.receivedBy, session] })
  }

  /** A phone keeps one row for an id: it must not be somebody else's there. An answer has the id of its question. */
  private fits(msgid: string, owner: string, author: string | undefined) {
    const holder = this.find(owner, msgid)
    if (holder && holder.frame.from !== author) return false
    return owner === author || this.isTimely(msgid)
  }

  private isTimely(msgid: string): boolean {
    const age = this.server.clock.now() - Number(msgid) / 1000
    return /^\d{16}$/.test(msgid) && age >= -clockTolerance && age <= lateness
  }

  private freeId(owner: string, stamp: number): string {
    let id = stamp
    while (this.letters.has(`${owner} ${id}`)) id = this.nextStamp()
    return String(id)
  }

  private open({ owner, msgid, at, messageId }: Letter, message = this.messages.get(messageId)): StoredFrame {
    if (!message) throw new Error(`A letter to ${owner} names a message that is gone`)
    const { frame, media } = message
    return { owner, frame: { ...frame, msgid, send_tm: secondsText(at) }, ...(media && { media }) }
  }

  private dropOld() {
    const now = this.server.clock.now()
    if (now - this.lastClearance < hour) return
    const limit = String((now - keptAfterReceipt) * 1000)
    const old = this.letters.find(`${field('at')} < ? and not ${isNew} limit ${mostDropped}`, limit)
    this.throwAway(old)
    if (old.length < mostDropped) this.lastClearance = now
  }

  /** With their messages, once nobody else has them. */
  private throwAway(letters: readonly Letter[]) {
    const files = this.server.store.inOneGo(() => {
      for (const { owner, msgid } of letters) this.letters.remove(`${owner} ${msgid}`)
      const lost = [...new Set(letters.map(({ messageId }) => messageId))].filter(
        (id) => this.letters.count(`${field('messageId')} = ?`, id) === 0,
      )
      const media = lost.flatMap((id) => this.messages.get(id)?.media ?? [])
      for (const id of lost) this.messages.remove(id)
      return new Set(media)
    })
    this.server.store.whenWritten(() => {
      for (const file of files) {
        if (this.messages.count(`${field('media')} = ?`, file) === 0) this.media.remove(file)
      }
    })
  }
}
