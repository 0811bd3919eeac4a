import { Subject } from 'rxjs'
import { AppLogger } from '@/core/AppLogger'
import type { ChatConversation } from '@/models/ChatConversation'
import type { ChatMessage, SendStatus } from '@/models/ChatMessage'
import { setServerTime } from '@/storage/serverClock'
import type { ChatFrame, ChatLine } from './ChatFrame'
import { FrameQueue } from './FrameQueue'
import { nextMessageId } from './messageId'

/** A change that screens hear of, after it was stored in the tables. */
export type ChatChange =
  /** A new or changed message: lists find it by its msgid, and sort by it. `replaces`: the id that it had before. */
  | { kind: 'message'; message: ChatMessage; replaces?: string }
  | { kind: 'status'; msgid: string; status: SendStatus; reason?: string }
  /** A row of the notice table. */
  | { kind: 'notice'; ctrl: string; msgid: string }
  /** Something was read, pinned, muted or blocked: in one chat, or in any if `chatId` is missing. */
  | { kind: 'mark'; chatId?: string }
  /** Any other frame. `members`: the people it concerns. */
  | { kind: 'frame'; ctrl: string; frame: ChatFrame; members?: ChatConversation[] }
  /** `count` messages and notices were missed while offline, and are stored now: lists load anew. */
  | { kind: 'offline'; count: number }

/**
 * Handles frames from the server in their order: stores all rows in one transaction, then notes their ids in `OfflineWindow`.
 * `offline`: they were missed while the phone was offline, so they make no sounds and no alerts. A frame that cannot be read is
 * skipped and logged.
 */
type FrameHandler = (frames: readonly ChatFrame[], offline: boolean) => Promise<HandledFrames>

export interface HandledFrames {
  /** The msgids to acknowledge now, without those of blocked users. The next `offline` command names all that have arrived. */
  received: string[]
  changes: ChatChange[]
}

export class CommandError extends Error {
  constructor(
    readonly reason: 'refused' | 'unanswered' | 'closed',
    /** Of a refusal: the server's words. */
    message: string = reason,
  ) {
    super(message)
  }
}

interface CommandOptions {
  /** Each connection begins with this command: when one is lost, it fails, and is not repeated on the next. */
  endsWithLine?: boolean
  /** The answer may bring megabytes over a slow connection. */
  isLong?: boolean
}

interface Command extends CommandOptions {
  frame: ChatFrame & { msgid: string }
  /** On how many connections it was sent. */
  sent: number
  /** When it was last sent, by the phone's clock. */
  sentAt?: number
  timer?: ReturnType<typeof setTimeout>
  resolve(answer: ChatFrame): void
  reject(error: CommandError): void
}

const patience = 60_000
const longPatience = 180_000

const commands = new Map<string, Command>()
let line: ChatLine | undefined

function send(command: Command) {
  if (!line) return ChatSocketManager.wantLine()
  if (command.sent === 2) return
  command.sent++
  command.sentAt = Date.now()
  line.send(command.frame)
}

function forget({ frame, timer }: Command) {
  clearTimeout(timer)
  commands.delete(frame.msgid)
}

function fail(command: Command, reason: CommandError['reason'], message?: string) {
  forget(command)
  command.reject(new CommandError(reason, message))
}

async function handle(frames: readonly ChatFrame[], offline: boolean): Promise<void> {
  const mine = queue
  try {
    const { received, changes } = await ChatSocketManager.handleFrames(frames, offline)
    if (mine !== queue) return
    for (const msgid of received) line?.send({ cmd: 'ack', msgid })
    if (!offline) for (const change of changes) ChatSocketManager.changes.next(change)
  } catch (error) {
    if (mine !== queue) return
    // One bad frame must not lose the others of its transaction: retry them one by one.
    if (frames.length > 1) for (const frame of frames) await handle([frame], offline)
    else AppLogger.error(error, `frame ${frames[0]?.ctrl} ${frames[0]?.msgtype} ${frames[0]?.msgid}`)
  }
}

let queue = new FrameQueue(handle)

/** Servers use either name for the answer that brings missed messages. */
const bringsMissed = ({ ctrl }: ChatFrame) => ctrl === 'offline' || ctrl === 'fetch_message'

function takeMissed({ msgs }: ChatFrame, done: () => void) {
  const frames: readonly ChatFrame[] = Array.isArray(msgs) ? msgs : []
  ChatSocketManager.offlineTotal = frames.length
  queue.addBatch(frames, () => {
    ChatSocketManager.offlineTotal = 0
    if (frames.length > 0) ChatSocketManager.changes.next({ kind: 'offline', count: frames.length })
    done()
  })
}

function settle(command: Command, answer: ChatFrame) {
  if (answer.ctrl === 'err') return fail(command, 'refused', String(answer.data ?? ''))
  forget(command)
  const done = () => command.resolve(answer)
  // As early as possible: messages with ids from a wrong clock stay out of order.
  if (command.endsWithLine) setServerTime(Number(answer.send_tm), command.sentAt)
  if (bringsMissed(answer)) {
    takeMissed(answer, done)
  } else if (answer.ctrl === 'addg' || answer.ctrl === 'adx') {
    // Only when the group is stored: the caller opens its chat next.
    queue.add(answer, done)
  } else done()
}

/** Sends commands to the server, and takes in the frames that the server sends by itself. */
export const ChatSocketManager = {
  changes: new Subject<ChatChange>(),

  /** Something waits for a connection, and there is none: `ChatSocketChannel` fills this in, and reconnects. */
  wantLine: () => {},

  /** How many missed messages and notices are being stored. */
  offlineTotal: 0,

  /** `dealWithReceiveMessage`, once a session has started. The server sends again what fails here. */
  handleFrames: (async () => {
    throw new Error('handleFrames is not set')
  }) as FrameHandler,

  /**
   * Sends a command. Resolves to the answer, or fails with a `CommandError`. The command waits for a connection, and is sent
   * once more if that breaks before the answer.
   */
  sendBusinessMessage(frame: ChatFrame & { cmd: string }, options: CommandOptions = {}): Promise<ChatFrame> {
    const msgid = frame.msgid ?? nextMessageId()
    return new Promise((resolve, reject) => {
      const command: Command = { ...options, frame: { ...frame, msgid }, sent: 0, resolve, reject }
      command.timer = setTimeout(() => fail(command, 'unanswered'), options.isLong ? longPatience : patience)
      commands.set(msgid, command)
      send(command)
    })
  },

  /** Takes a frame from the server. False: it answers a message instead of a command, which is for `ChatOutbox`. */
  receiveMessage(frame: ChatFrame): boolean {
    const command = commands.get(frame.msgid ?? '')
    const isAnswer = frame.ctrl === 'ack' || frame.ctrl === 'err'
    const fits = frame.ctrl === command?.frame.cmd || (bringsMissed(frame) && command?.frame.cmd === 'offline')
    if (command && (isAnswer || fits)) settle(command, frame)
    else if (isAnswer) return false
    else if (bringsMissed(frame)) takeMissed(frame, () => {})
    else queue.add(frame)
    return true
  },

  /** No command waits for its answer. */
  get isIdle() {
    return commands.size === 0
  },

  /** A long answer is on its way, and delays all others. */
  get isFetching() {
    return [...commands.values()].some(({ isLong }) => isLong)
  },

  lineOpened(opened: ChatLine) {
    line = opened
    for (const command of commands.values()) send(command)
  },

  lineClosed() {
    line = undefined
    for (const command of commands.values()) {
      if (command.endsWithLine) fail(command, 'closed')
    }
  },

  /** At the end of a session, or when another window takes the database. Open commands fail, and frames that wait are dropped. */
  close() {
    ChatSocketManager.lineClosed()
    for (const command of commands.values()) fail(command, 'closed')
    ChatSocketManager.offlineTotal = 0
    queue.end()
    queue = new FrameQueue(handle)
  },
}
