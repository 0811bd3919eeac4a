import type { Socket } from 'node:net'
import type { LocalServer } from '../app.ts'
import { day } from '../clock.ts'
import { hashOfToken } from '../sessions.ts'
import type { StoredFrame } from '../tables.ts'
import { ChatCommand, ChatRefusal } from './chatCommand.ts'
import { ChatLine, type Departure, type ServerSocket } from './chatLine.ts'
import { ChatMedia } from './chatMedia.ts'
import { type Frame, secondsText } from './frame.ts'
import { type Filing, type FrameDraft, Mailboxes } from './mailboxes.ts'
import { notificationOf } from './notificationOf.ts'

/** What one answer holds; the rest follows frame by frame. */
const batch = { frames: 200, bytes: 8 * 1024 * 1024 }
const pingInterval = 20_000

/** Reads something: asked again, it is answered anew. */
type Question = (command: ChatCommand) => Record<string, unknown>
/** Changes something. `own frame`: the answer is one that it has sent to the asker himself. */
type Deed = (command: ChatCommand) => Record<string, unknown> | 'ack' | 'own frame'

/*
 * The way of a frame
 *
 * What a phone shall get is kept first, in the mailbox of its user, and then sent to each of his open sockets. It counts as
 * received when the phone says so, for each session by itself; until then every new socket gets it again. A deed is done
 * once, however often its answer gets lost, and is on disk before anybody hears of it.
 */

/** The messaging service. An area adds its commands. */
export class Chat {
  readonly media: ChatMedia
  /** For tests: stands between a frame and its socket, to lose, delay or cut it. */
  interfere?: (frame: Frame, departure: Departure) => unknown
  private readonly mailboxes: Mailboxes
  private readonly lines = new Set<ChatLine>()
  private readonly commands = new Map<string, (command: ChatCommand, line: ChatLine) => unknown>()

  constructor(private readonly server: LocalServer) {
    this.media = new ChatMedia(server.store.folder, server.pictures)
    this.mailboxes = new Mailboxes(server, this.media)
    this.commands.set('ack', (command, line) => this.confirm(line, command.msgid))
    this.commands.set('offline', (command, line) => this.sendMissing(command, line))
    server.sessions.onEnd = (session, farewell) => this.endSession(session, farewell)
    const timer = setInterval(() => this.checkLines(), pingInterval).unref()
    server.http.addHook('onClose', () => clearInterval(timer))
  }

  now = () => this.server.clock.now()

  onQuestion(cmd: string, answer: Question) {
    this.commands.set(cmd, (command, line) => line.answer(this.answerTo(command, answer(command))))
  }

  onDeed(cmd: string, deed: Deed) {
    const { deeds } = this.server.store.tables
    this.commands.set(cmd, (command, line) => {
      const id = `${command.me.username} ${cmd} ${command.msgid}`
      const wasDone = deeds.has(id)
      if (!wasDone) {
        this.server.store.inOneGo(() => {
          const result = deed(command)
          if (result === 'own frame') deeds.put({ id })
          else if (result === 'ack') deeds.put({ id, answer: { ctrl: 'ack', msgid: command.msgid } })
          else deeds.put({ id, answer: this.answerTo(command, result) })
        })
      }
      const answer = deeds.get(id)?.answer
      if (answer) return line.answer(answer)
      const own = this.server.store.tables.frames.get(`${command.me.username} ${command.msgid}`)
      if (wasDone && own) line.deliver(own)
    })
  }

  /** Keeps a frame for a user and sends it to his open sockets. */
  send(to: string, draft: FrameDraft, filing: Filing = {}) {
    const stored = this.mailboxes.put(to, draft, filing)
    this.server.store.whenWritten(() => {
      const lines = this.linesOf(to)
      for (const line of lines) if (line.session !== filing.receivedBy) line.deliver(stored)
      const notification = lines.length === 0 && notificationOf(stored.frame)
      if (notification) this.server.push.notify(to, notification)
    })
    return stored.frame
  }

  /** For news without content: one that waits is enough. */
  sendOnce(to: string, draft: FrameDraft) {
    if (!this.mailboxes.isWaiting(to, draft.ctrl)) this.send(to, draft)
  }

  /** A phone has opened a socket. */
  open(socket: ServerSocket, wire: Socket, username: string, token: string) {
    const line = new ChatLine(this, socket, wire, username, token, hashOfToken(token))
    let turn = Promise.resolve()
    socket.on('message', (data) => {
      turn = turn.then(() => this.handle(line, String(data))).catch((error) => console.error(error))
    })
    socket.on('close', () => this.lines.delete(line))
    this.lines.add(line)
    this.findUser(line)
  }

  /** For the timer, and for tests that moved the clock. */
  checkLines() {
    for (const line of this.lines) line.checkLife()
  }

  /** As it travels. */
  async readFrame({ frame, media }: StoredFrame): Promise<Frame> {
    if (!media) return frame
    try {
      return { ...frame, data: (await this.media.read(media)).toString('latin1') }
    } catch (error) {
      // One lost picture must not keep back the others.
      console.error(error)
      return { ...frame, data: '' }
    }
  }

  private linesOf(username: string) {
    return [...this.lines].filter((line) => line.username === username && line.isOpen)
  }

  private endSession(session: string, farewell: string | undefined) {
    for (const line of this.lines) if (line.session === session) this.dismiss(line, farewell)
  }

  /** Whoever has no living session is told so once, and then not heard: his phone would open socket after socket. */
  private findUser(line: ChatLine) {
    if (line.isOver) return undefined
    const me = this.server.sessions.find(line.username, line.token)
    if (!me) this.dismiss(line, '登录已失效，请重新登录')
    return me
  }

  private dismiss(line: ChatLine, farewell?: string) {
    if (line.isOver) return
    line.isOver = true
    if (farewell) line.answer({ ctrl: 'exit', msgid: String(this.mailboxes.nextStamp()), data: farewell })
  }

  private async handle(line: ChatLine, text: string) {
    const me = this.findUser(line)
    const keys = me && readObject(text)
    if (!keys) return
    const command = new ChatCommand(keys, me, line.session)
    const { cmd, msgid } = command
    if (!cmd || !msgid) return
    try {
      const run = this.commands.get(cmd)
      if (!run) throw new ChatRefusal('不支持的操作')
      await run(command, line)
    } catch (error) {
      // A fault gets no answer: the phone will ask again.
      if (!(error instanceof ChatRefusal)) throw error
      line.answer({ ctrl: 'err', msgid, data: error.message })
    }
  }

  private answerTo({ cmd, msgid }: ChatCommand, keys: object): Frame {
    const stamp = this.mailboxes.nextStamp()
    return { ctrl: cmd, msgid, send_tm: secondsText(stamp), ...keys }
  }

  private confirm(line: ChatLine, msgid: string) {
    line.confirmed(msgid)
    this.mailboxes.confirm(line.username, msgid, line.session)
  }

  /** The answer to `offline`. Without an end in the question the phone has new tables, and gets the last week once more. */
  private async sendMissing(command: ChatCommand, line: ChatLine) {
    for (const msgid of command.list('msgids')) this.confirm(line, String(msgid))
    const since = command.has('end_tm') ? undefined : (this.now() - 7 * day) * 1000
    const missing = this.mailboxes
      .missing(line.username, line.session, since)
      .filter((stored) => !line.isUnderWay(stored))
    const msgs: Frame[] = []
    let size = 0
    for (const stored of missing.slice(0, batch.frames)) {
      const frame = await this.readFrame(stored)
      size += Buffer.byteLength(String(frame.data ?? ''))
      if (msgs.length > 0 && size > batch.bytes) break
      msgs.push(frame)
    }
    line.answer(this.answerTo(command, { msgs }), missing.slice(0, msgs.length))
    for (const stored of missing.slice(msgs.length)) line.deliver(stored)
  }
}

function readObject(text: string): Record<string, unknown> | undefined {
  try {
    const value = JSON.parse(text)
    return typeof value === 'object' && value !== null && !Array.isArray(value) ? value : undefined
  } catch {
    return undefined
  }
}
