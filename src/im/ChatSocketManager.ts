import { Subject } from 'rxjs'
import { AppLogger } from '@/core/AppLogger'
import type { ChatConversation } from '@/models/ChatConversation'
import type { ChatMessage, SendStatus } from '@/models/ChatMessage'
import { setServerTime } from '@/storage/serverClock'
import type { ChatFrame, ChatLine } from './ChatFrame'
import { FrameQueue } from './FrameQueue'
import { nextMessageId } from './messageId'

/** What screens hear. It stands in the tables before it is told. */
export type ChatChange =
  /** New, or changed: lists look for its msgid, and sort by it. `replaces`: the id that it had until now. */
  | { kind: 'message'; message: ChatMessage; replaces?: string }
  | { kind: 'status'; msgid: string; status: SendStatus; reason?: string }
  /** A row of the notice table. */
  | { kind: 'notice'; ctrl: string; msgid: string }
  /** Read, pinned, muted or blocked: one chat, or any. */
  | { kind: 'mark'; chatId?: string }
  /** Anything else. `addg` and `adx` bring the people concerned. */
  | { kind: 'frame'; ctrl: string; frame: ChatFrame; members?: ChatConversation[] }
  /** So many messages and notices of the time away have been stored: lists load anew. */
  | { kind: 'offline'; count: number }

/**
 * Takes in what the server has sent, in its order: all rows in one transaction, then the offline window. `offline` is news
 * of the time away: no sounds, no alerts. A frame that cannot be read is left out and logged.
 */
export type FrameHandler = (frames: readonly ChatFrame[], offline: boolean) => Promise<HandledFrames>

export interface HandledFrames {
  /** The msgids to acknowledge at once. The next `offline` names all that have come. */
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
  /** Every new line begins with it: so it is not asked again on the next. */
  endsWithLine?: boolean
  /** The answer may bring megabytes over a slow line. */
  isLong?: boolean
}

interface Command extends CommandOptions {
  frame: ChatFrame & { msgid: string }
  /** How many lines have carried it. */
  sent: number
  timer?: ReturnType<typeof setTimeout>
  resolve(answer: ChatFrame): void
  reject(error: CommandError): void
}

const patience = 60_000
const longPatience = 180_000

const commands = new Map<string, Command>()
let line: ChatLine | undefined

function send(command: Command) {
  if (!line || command.sent === 2) return
  command.sent++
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
    // One bad frame must not cost the others of its transaction.
    if (frames.length > 1) for (const frame of frames) await handle([frame], offline)
    else AppLogger.error(error, `frame ${frames[0]?.ctrl} ${frames[0]?.msgtype} ${frames[0]?.msgid}`)
  }
}

let queue = new FrameQueue(handle)

/** By either word a server hands over what the phone has missed. */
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
  const isLong = Array.isArray(answer.msgs) && answer.msgs.length > 0
  // At the first chance: what is written by a wrong clock stays out of order. A long answer tells a time that has passed.
  if (command.endsWithLine && !isLong) setServerTime(Number(answer.send_tm))
  if (bringsMissed(answer)) {
    takeMissed(answer, done)
  } else if (answer.ctrl === 'addg' || answer.ctrl === 'adx') {
    // Whoever asked goes on to the group: the phone has to know it by then.
    queue.add(answer, done)
  } else done()
}

/** Puts commands to the server, and takes in what the server sends by itself. */
export const ChatSocketManager = {
  changes: new Subject<ChatChange>(),

  /** How many messages and notices of the time away are being stored. */
  offlineTotal: 0,

  /** `dealWithReceiveMessage`, from the start of a session on. What fails here the server sends again. */
  handleFrames: (async () => {
    throw new Error('Nobody takes in what has come')
  }) as FrameHandler,

  /**
   * Resolves to the answer, or fails with a `CommandError`. It waits for a line, and when the line breaks before the answer,
   * it goes out once more.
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

  /** Whether the frame was meant for here: the other answers are those to messages. */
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

  /** A long answer is on its way. Others come behind it. */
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

  /** The end of a session, or of the tables in this window. What is under way is dropped. */
  close() {
    ChatSocketManager.lineClosed()
    for (const command of commands.values()) fail(command, 'closed')
    ChatSocketManager.offlineTotal = 0
    queue.end()
    queue = new FrameQueue(handle)
  },
}
