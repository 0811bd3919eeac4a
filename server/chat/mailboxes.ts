import { day, hour } from '../clock.ts'
import type { Ground } from '../ground.ts'
import { field } from '../store/RecordFile.ts'
import type { Letter } from '../tables/chats.ts'
import type { ChatMedia } from './chatMedia.ts'
import { type Frame, secondsText } from './frame.ts'

const keptAfterReceipt = 30 * day
/** Phones follow the server's clock, but none is exact. */
const clockTolerance = 5000
/** A message that comes later gets a new id: by its own, it would appear above messages that are already read. */
const lateness = 60_000

/** SQL condition: no phone has received the letter yet. */
const isNew = "json_array_length(value, '$.receivedBy') = 0"
/** Letters that are read at a time. */
const handful = 200
/** Old letters deleted in a minute. This blocks the event loop, and a busy hour holds a million. */
const mostDropped = 5000

/** How a frame is filed. */
export interface Filing {
  /** Who gave the frame its `msgid`. */
  author?: string
  media?: string
  /** The session whose phone has it already. */
  receivedBy?: string
  /** For news that say the same to all users: they share one stored message. */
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

/** What each user's phones get: kept for a month, and as long as no phone has stored it. */
export class Mailboxes {
  private readonly letters
  private readonly messages
  private lastStamp: number
  private lastClearance = 0
  /** By author: the last id that a message got here instead of its own. */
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
   * The id of a message on all phones: its own, unless a wrong clock gave it or it comes late. After a new id, the author's next
   * messages get new ones, too, as long as their own would put them above it.
   */
  idFor(msgid: string, author: string): string {
    if (this.isTimely(msgid) && Number(msgid) > (this.renamed.get(author) ?? 0)) return msgid
    const id = this.nextStamp()
    this.renamed.set(author, id)
    return String(id)
  }

  /** Stores a message once, and a letter for each of its owners. */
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

  /** Takes back a frame that no longer holds, such as an answered friend request. */
  remove(owner: string, msgid: string) {
    const letter = this.letters.get(`${owner} ${msgid}`)
    if (letter) this.throwAway([letter])
  }

  /** What the phone of a session lacks, oldest first. Read in portions: after a long absence there may be much. */
  *missing(owner: string, session: string): Generator<StoredFrame, void> {
    const next = `${field('owner')} = ? and ${field('at')} > ? and instr(value, ?) = 0 order by ${field('at')} limit ${handful}`
    let letters: Letter[] = []
    do {
      letters = this.letters.find(next, owner, String(letters.at(-1)?.at ?? ''), session)
      // Open the whole portion now: until a letter's turn comes, its message may have been removed.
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

  /** Phones store one row for each id, so it must not be taken twice. An answer to a command has the command's id. */
  private fits(msgid: string, owner: string, author: string | undefined) {
    if (this.letters.has(`${owner} ${msgid}`)) return false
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

  /** Also deletes messages and files that no other letter needs. */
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
