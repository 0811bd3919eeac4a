import { longest } from '../../src/agreed/limits.ts'
import { Refusal } from '../call.ts'
import { hour } from '../clock.ts'
import { lackOfSpace } from '../files/lackOfSpace.ts'
import type { Ground } from '../ground.ts'
import { Tries } from '../people/tries.ts'
import type { Account } from '../tables/people.ts'
import { ChatCommand, ChatRefusal } from './chatCommand.ts'
import type { ChatLine } from './chatLine.ts'
import { ChatLines } from './chatLines.ts'
import { ChatMedia } from './chatMedia.ts'
import { type Frame, secondsText } from './frame.ts'
import { type Filing, type FrameDraft, Mailboxes, type StoredFrame } from './mailboxes.ts'
import { notificationOf } from './notificationOf.ts'
import type { Push } from './push.ts'

/** Ids have 16 digits (microseconds since 1970). They are stored for good, so commands with long ones are ignored. */
const longestId = 20
/** Rate limit of an account. It is above what a user writes, even if a day offline is sent at once. */
const deedsInAnHour = 2000
/** What one answer holds; the rest follows frame by frame. */
const batch = { frames: 200, bytes: 8 * 1024 * 1024 }

/** Reads something: asked again, it is answered anew. */
type Question = (command: ChatCommand) => Record<string, unknown>
/** Changes something. `own frame`: the answer is a frame that it has sent to the asking user. */
type Deed = (command: ChatCommand) => Record<string, unknown> | Acknowledgement | 'own frame'
/** The message is known by another id from now on. */
type Acknowledgement = 'ack' | { new_msgid: string }

/*
 * The way of a frame
 *
 * A frame is stored first, in the mailbox of its receiver, and then sent to each open socket of that user. It counts as
 * received when the phone says so, for each session by itself; until then every new socket gets it again. A deed is done
 * once, however often its answer gets lost, and is on disk before any phone hears of it.
 */

/** The messaging service. An area adds its commands. */
export class Chat {
  readonly media: ChatMedia
  readonly lines: ChatLines
  readonly mailboxes: Mailboxes
  private readonly deeds = new Map<string, Deed>()
  private readonly latest
  private readonly commands = new Map<string, (command: ChatCommand, line: ChatLine) => unknown>()

  constructor(private readonly server: Ground & { push: Push }) {
    this.latest = new Tries(server, deedsInAnHour, hour)
    this.media = new ChatMedia(server.store.folder, server.pictures)
    this.mailboxes = new Mailboxes(server, this.media)
    this.lines = new ChatLines(server, {
      handle: (line, me, keys) => this.handle(line, new ChatCommand(keys, me, line.session)),
      readFrame: (stored) => this.readFrame(stored),
    })
    this.commands.set('ack', (command, line) => this.confirm(line, command.msgid))
    this.commands.set('offline', (command, line) => this.sendMissing(command, line))
  }

  onQuestion(cmd: string, answer: Question) {
    this.commands.set(cmd, (command, line) => line.answer(this.answerTo(command, answer(command))))
  }

  onDeed(cmd: string, deed: Deed) {
    const { store } = this.server
    const { deeds } = store.tables
    this.deeds.set(cmd, deed)
    this.commands.set(cmd, (command, line) => {
      const { me, msgid } = command
      const id = `${me.username} ${cmd} ${msgid}`
      const wasDone = deeds.has(id)
      if (!wasDone) {
        this.checkRoom(command)
        store.inOneGo(() => void deeds.put({ id, answer: this.answerWith(command, deed(command)) }))
      }
      const answer = deeds.get(id)?.answer
      if (answer) return line.answer(answer)
      const own = this.mailboxes.find(me.username, msgid)
      if (wasDone && own) line.deliver(own)
    })
  }

  /** Runs a command in a user's name, without a phone. `media`: the address of a picture to send. */
  act(me: Account, keys: { cmd: string; [key: string]: unknown }, media?: string) {
    const msgid = String(this.mailboxes.nextStamp())
    const command = new ChatCommand({ ...keys, msgid }, me, '', media)
    this.server.store.inOneGo(() => void this.deeds.get(keys.cmd)?.(command))
  }

  /** The id of a message on all phones, and the answer that tells it to its author. */
  passOn({ me, msgid }: ChatCommand): { id: string; answer: Acknowledgement } {
    const id = this.mailboxes.idFor(msgid, me.username)
    return { id, answer: id === msgid ? 'ack' : { new_msgid: id } }
  }

  /** Stores a frame for a user, and sends it to the user's open sockets. */
  send(to: string, draft: FrameDraft, filing: Filing = {}): StoredFrame['frame'] {
    const [stored] = this.sendToAll([to], draft, filing)
    return (stored as StoredFrame).frame
  }

  /** The same for many, as in a group. Each copy may have another id. */
  sendToAll(people: readonly string[], draft: FrameDraft, filing: Filing = {}): StoredFrame[] {
    const letters = this.mailboxes.put(people, draft, filing)
    this.server.store.whenWritten(() => {
      const away = letters.filter((stored) => !this.hand(stored, filing))
      const notification = away[0] && notificationOf(away[0].frame)
      const owners = away.map(({ owner }) => owner)
      if (notification) this.server.push.notify(owners, notification)
    })
    return letters
  }

  /** Reaches open sockets alone, and is not stored. */
  tellOpen(to: string, draft: FrameDraft) {
    const frame = { ...draft, msgid: String(this.mailboxes.nextStamp()) }
    this.server.store.whenWritten(() => {
      for (const line of this.lines.of(to)) line.answer(frame)
    })
  }

  /** For frames without content, which only tell that there is news: a user who has not received the last one gets no second. */
  sendOnce(people: readonly string[], draft: FrameDraft) {
    const messageId = draft.ctrl
    this.sendToAll(
      people.filter((username) => !this.mailboxes.isWaiting(username, messageId)),
      draft,
      { messageId },
    )
  }

  private async handle(line: ChatLine, command: ChatCommand) {
    const { cmd, msgid } = command
    if (!cmd || !msgid || msgid.length > longestId) return
    try {
      const run = this.commands.get(cmd)
      if (!run) throw new ChatRefusal('不支持的操作')
      await run(command, line)
    } catch (error) {
      // An unexpected error gets no answer, so the phone will ask again.
      if (!(error instanceof ChatRefusal || error instanceof Refusal)) throw error
      line.answer({ ctrl: 'err', msgid, data: error.message })
    }
  }

  /** Limits what phones store. `act` does without it: the demo data has to fit on any disk, or the first start fails. */
  private checkRoom(command: ChatCommand) {
    const { username } = command.me
    if (!this.latest.admit({ address: '', name: username }, username)) {
      throw new ChatRefusal('发送过于频繁，请稍后再试')
    }
    const { length } = command.text('data')
    const lack = lackOfSpace(this.server.store.folder, 'chats')
    if (lack) throw lack
    // A picture or a recording.
    if (length > longest.message) this.server.uploads.admit(length)
  }

  private answerTo({ cmd, msgid }: ChatCommand, keys: object): Frame {
    return { ctrl: cmd, msgid, send_tm: secondsText(this.mailboxes.nextStamp()), ...keys }
  }

  private answerWith(command: ChatCommand, result: ReturnType<Deed>): Frame | undefined {
    if (result === 'own frame') return undefined
    const acknowledgement = { ctrl: 'ack', msgid: command.msgid }
    if (result === 'ack') return acknowledgement
    return 'new_msgid' in result ? { ...acknowledgement, ...result } : this.answerTo(command, result)
  }

  /** False: the user has no open socket. */
  private hand(stored: StoredFrame, { receivedBy }: Filing): boolean {
    const lines = this.lines.of(stored.owner)
    for (const line of lines) if (line.session !== receivedBy) line.deliver(stored)
    return lines.length > 0
  }

  private confirm(line: ChatLine, msgid: string) {
    line.confirmed(msgid)
    this.mailboxes.confirm(line.username, msgid, line.session)
  }

  /** The answer to `offline`. Without `end_tm` the phone has new tables, and gets all that is kept once more. */
  private async sendMissing(command: ChatCommand, line: ChatLine) {
    this.server.store.byTheWay(() => {
      if (!command.has('end_tm')) this.mailboxes.forgetReceipts(line.username, line.session)
      for (const msgid of command.names('msgids')) this.confirm(line, msgid)
    })
    const missing = this.mailboxes.missing(line.username, line.session)
    const kept: StoredFrame[] = []
    const msgs: Frame[] = []
    let size = 0
    let next = missing.next()
    for (; !next.done && msgs.length < batch.frames; next = missing.next()) {
      if (line.isUnderWay(next.value)) continue
      const frame = await this.readFrame(next.value)
      size += Buffer.byteLength(String(frame.data ?? ''))
      if (msgs.length > 0 && size > batch.bytes) break
      kept.push(next.value)
      msgs.push(frame)
    }
    line.answer(this.answerTo(command, { msgs }), kept)
    this.sendRest(line, missing, next).catch((error) => console.error(error))
  }

  /** Back-pressure: sends as fast as the phone reads, and leaves the rest on disk. */
  private async sendRest(
    line: ChatLine,
    missing: Iterator<StoredFrame, void>,
    first: IteratorResult<StoredFrame, void>,
  ) {
    for (let next = first; !next.done && line.isOpen; next = missing.next()) {
      if (!line.isUnderWay(next.value)) await line.deliver(next.value)
    }
  }

  /** The frame with the bytes of its picture or recording. */
  private async readFrame({ frame, media }: StoredFrame): Promise<Frame> {
    if (!media) return frame
    try {
      return { ...frame, data: (await this.media.read(media)).toString('latin1') }
    } catch (error) {
      // One lost picture must not keep back the others.
      console.error(error)
      return { ...frame, data: '' }
    }
  }
}
