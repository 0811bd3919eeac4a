import { AppLogger } from '@/core/AppLogger'
import { longest } from '@/core/limits'
import { within } from '@/core/within'
import { AppGlobals } from '@/models/AppGlobals'
import { type ChatMessage, SendStatus } from '@/models/ChatMessage'
import { isMedia, messageKinds } from '@/models/messageKinds'
import { DatabaseElsewhereError } from '@/platform/database'
import { type ChatFrame, type ChatLine, lengthInFrame } from './ChatFrame'
import { ChatSocketManager } from './ChatSocketManager'
import { chatSounds } from './chatSounds'
import { ChatBlobDao, type ChatMedia } from './database/ChatBlobDao'
import { ChatDatabase } from './database/ChatDatabase'
import { ChatMessageDao } from './database/ChatMessageDao'
import { encodeRecording } from './encodeRecording'
import { messageIdBefore, stampMessage } from './messageId'

/*
 * The way of a message
 *
 * The message table is the queue. What `ChatMessageSender` has made is stored here, then shown, then sent, and its row says
 * how far it has come: so a page may die at any moment. When a line opens, everything unsent of the last day goes out first,
 * in the order written, one at a time; the server does once what comes twice. A line that brings no answer is renewed. Only this
 * file changes `sendStatu` of what the user has written.
 *
 * `ChatSocketChannel` keeps the line open. What comes through it answers a message, here, or it goes to `ChatSocketManager`:
 * answers to commands, and news. News wait in a queue for `dealWithReceiveMessage`, which writes their rows. Only then is the
 * server told that they have come, and after it the screens, by `ChatSocketManager.changes`. What the server was not told it
 * sends again: it finds its row by its msgid.
 */

/** A message as it will be stored. `data` of a picture or a recording repeats `other1`: its bytes stand beside it. */
export interface OutgoingMessage {
  message: ChatMessage
  media?: ChatMedia
}

/** Nothing was stored or sent. The text is for the user. */
export class MessageRefusedError extends Error {}

interface Delivery {
  message: ChatMessage
  /** How often it has left without an answer. */
  sent: number
  timer?: ReturnType<typeof setTimeout>
}

const day = 24 * 3600_000
/** The server ends a line that brings a larger frame, and would do so for each try. */
const longestFrame = 16_000_000
const answerPatience = 10_000
/** Behind an answer that brings megabytes. */
const longPatience = 60_000
const mostSendings = 4
const linePatience = 120_000

/** What this window has sent or means to send, until it is answered. */
const deliveries = new Map<string, Delivery>()
/** Messages whose red mark the user has tapped: they go out however old they are. */
const tapped = new Set<string>()
/** How many messages are being made ready or stored. */
let beginnings = 0
let line: ChatLine | undefined
let lineTimer: ReturnType<typeof setTimeout> | undefined
let turn = Promise.resolve()

/** One after the other, in the order asked. */
function inTurn(step: () => Promise<void>) {
  turn = turn.then(step).catch((error) => AppLogger.error(error, 'ChatOutbox'))
}

async function setStatus(msgid: string, status: SendStatus, reason?: string) {
  if (!(await ChatMessageDao.updateSendStatus(msgid, status))) return
  ChatSocketManager.changes.next({ kind: 'status', msgid, status, reason })
}

function end(msgid: string) {
  clearTimeout(deliveries.get(msgid)?.timer)
  deliveries.delete(msgid)
}

function deliver(message: ChatMessage): Delivery {
  const msgid = message.msgid as string
  const sent = deliveries.get(msgid)?.sent ?? 0
  end(msgid)
  const delivery = { message, sent }
  deliveries.set(msgid, delivery)
  return delivery
}

async function toFrame(message: ChatMessage): Promise<ChatFrame | undefined> {
  const frame = message.toJson() as ChatFrame
  if (!isMedia(message)) return frame
  const data = await ChatBlobDao.loadMedia(message.msgid as string, { thumbnail: false })
  return data && { ...frame, data }
}

/** Another line is open, or none, or the message goes its way in another delivery. */
const isOver = (delivery: Delivery, through: ChatLine) =>
  line !== through || deliveries.get(delivery.message.msgid as string) !== delivery

/**
 * Whether others can hear a recording as it is now. Else it comes back to its turn when it has been encoded. What was written
 * since waits a little, to stay below it, but not for an encoder that is slow to come.
 */
async function isReady(delivery: Delivery, through: ChatLine): Promise<boolean> {
  const msgid = delivery.message.msgid as string
  const comeBack = () => inTurn(() => transmit(delivery, through))
  const refuse = (error: unknown) => {
    AppLogger.error(error, 'encodeRecording')
    end(msgid)
    return setStatus(msgid, SendStatus.refused, '语音无法发送')
  }
  const encoding = encodeRecording(msgid)
  try {
    const isEncoded = await within(answerPatience, encoding)
    // The encoder is out of reach: that line is no better than one without answers.
    if (!isEncoded && !isOver(delivery, through)) awaitAnswer(delivery, through)
    return isEncoded
  } catch {
    // It takes its time, or has failed.
    encoding.then(comeBack, refuse)
    return false
  }
}

async function transmit(delivery: Delivery, through: ChatLine) {
  const { message } = delivery
  const msgid = message.msgid as string
  if (isOver(delivery, through)) return
  const canLeave = message.msgtype !== messageKinds.voice || (await isReady(delivery, through))
  if (!canLeave || isOver(delivery, through)) return
  const frame = await toFrame(message)
  if (!frame) {
    end(msgid)
    return setStatus(msgid, SendStatus.refused)
  }
  const hasLeft = await through.send(frame)
  if (hasLeft && !isOver(delivery, through)) awaitAnswer(delivery, through)
}

/** From now on, and longer each time: a slow line must not get a picture again and again. */
function awaitAnswer(delivery: Delivery, through: ChatLine) {
  const patience = ChatSocketManager.isFetching ? longPatience : answerPatience * 2 ** delivery.sent
  delivery.sent = Math.min(delivery.sent + 1, mostSendings)
  delivery.timer = setTimeout(() => missAnswer(delivery, through), patience)
}

/** The line may be dead. When others have not helped, it is not the line: the message waits for the next one. */
function missAnswer({ message, sent }: Delivery, through: ChatLine) {
  if (sent < mostSendings) return through.renew()
  inTurn(() => setStatus(message.msgid as string, SendStatus.waiting))
}

/** The server has passed it on under an id of its own: it stands last now, here as well. */
async function takeNewId(msgid: string, newId: string) {
  const message = await ChatMessageDao.rename(msgid, stampMessage(newId))
  if (!message) return
  ChatSocketManager.changes.next({ kind: 'status', msgid, status: SendStatus.delivered })
  ChatSocketManager.changes.next({ kind: 'message', message, replaces: msgid })
}

function settle({ ctrl, msgid = '', data, new_msgid }: ChatFrame): Promise<void> {
  if (ctrl !== 'ack') return setStatus(msgid, SendStatus.refused, String(data ?? ''))
  return new_msgid ? takeNewId(msgid, String(new_msgid)) : setStatus(msgid, SendStatus.delivered)
}

/** Tells where all unsent messages stand now. */
async function sortUnsent(wanted: { above?: string; named?: string[] }): Promise<ChatMessage[]> {
  const messages = await ChatMessageDao.sortUnsent(wanted)
  for (const { msgid, sendStatu } of messages) {
    ChatSocketManager.changes.next({ kind: 'status', msgid: msgid as string, status: sendStatu as SendStatus })
  }
  return messages
}

/** What is older than a day waits for a tap: nobody wants last week's "I am at the door" sent today. */
async function sendWaiting(through: ChatLine) {
  if (line !== through) return
  const messages = await sortUnsent({ above: messageIdBefore(day), named: [...tapped] })
  for (const message of messages) {
    if (message.sendStatu === SendStatus.onItsWay) await transmit(deliver(message), through)
  }
}

function sendOrWait(message: ChatMessage) {
  const delivery = deliver(message)
  const through = line
  if (through) return inTurn(() => transmit(delivery, through))
  waitForLine()
  ChatOutbox.wantLine()
}

/** Without a line nothing seems to be on its way for long. */
function waitForLine() {
  lineTimer ??= setTimeout(() => {
    lineTimer = undefined
    inTurn(async () => {
      if (!line) await sortUnsent({})
    })
  }, linePatience)
}

function stopWaiting() {
  clearTimeout(lineTimer)
  lineTimer = undefined
}

function check({ message, media }: OutgoingMessage) {
  // While a picture was made ready its author may have left, and somebody else come.
  if (message.from !== AppGlobals.currentUser?.username) throw new MessageRefusedError('登录已失效，请重新登录')
  if (message.msgtype === messageKinds.text && message.data.length > longest.message) {
    throw new MessageRefusedError(`消息不能超过${longest.message}字`)
  }
  if (media?.data.length === 0) throw new MessageRefusedError('文件是空的，无法发送')
  if (media && lengthInFrame(media.data) > longestFrame) throw new MessageRefusedError('文件太大，无法发送')
}

export const ChatOutbox = {
  /** Somebody has written, and there is no line. `ChatSocketChannel` does what it can. */
  wantLine: () => {},

  /** Work on a message, which counts as on its way meanwhile: people send a photo and put the phone away. */
  async begin<Result>(work: () => Promise<Result>): Promise<Result> {
    beginnings++
    try {
      return await work()
    } finally {
      beginnings--
    }
  },

  /** Resolves when the message is stored. What becomes of it is told by `ChatSocketManager.changes`, and by `outcomeOf`. */
  async send(outgoing: OutgoingMessage) {
    check(outgoing)
    const { message, media } = outgoing
    const { msgid = '', msgtype = '' } = message
    message.isRead = 1
    message.sendStatu = SendStatus.onItsWay
    try {
      await ChatOutbox.begin(async () => {
        const database = await ChatDatabase.open()
        await database.transaction([
          ...ChatMessageDao.storeStatements(message),
          ...(media ? ChatBlobDao.mediaStatements(msgid, msgtype, media) : []),
        ])
      })
    } catch (error) {
      AppLogger.error(error, 'ChatOutbox.send')
      const isElsewhere = error instanceof DatabaseElsewhereError
      throw new MessageRefusedError(isElsewhere ? '应用已在另一个窗口中打开' : '消息未能保存，请检查手机存储空间')
    }
    ChatSocketManager.changes.next({ kind: 'message', message })
    if (msgtype === messageKinds.voice) chatSounds.playChatSound()
    sendOrWait(message)
  },

  /** For the tap on the red mark. */
  async resend(msgid: string) {
    const message = await ChatMessageDao.find(msgid)
    if (!message) return
    tapped.add(msgid)
    end(msgid)
    await setStatus(msgid, SendStatus.onItsWay)
    sendOrWait(message)
  },

  /** Nothing that the user has sent in this window still waits for its answer. */
  get isEmpty() {
    return beginnings === 0 && deliveries.size === 0
  },

  /** An `ack` or `err` that answers a message. */
  receiveAnswer(answer: ChatFrame) {
    end(answer.msgid ?? '')
    // At once: it must not wait behind a picture that is on its way.
    settle(answer).catch((error) => AppLogger.error(error, 'ChatOutbox.receiveAnswer'))
  },

  /** A session has begun, without a line yet. */
  start: waitForLine,

  lineOpened(opened: ChatLine) {
    stopWaiting()
    line = opened
    inTurn(() => sendWaiting(opened))
  },

  lineClosed() {
    line = undefined
    for (const { timer } of deliveries.values()) clearTimeout(timer)
    waitForLine()
  },

  /** The end of a session, or of the tables in this window: the messages stay in their table. */
  close() {
    ChatOutbox.lineClosed()
    stopWaiting()
    deliveries.clear()
    tapped.clear()
  },
}
