import { longest } from '@/agreed/limits'
import { messageKinds } from '@/agreed/messageKinds'
import { AppLogger } from '@/core/AppLogger'
import { AppGlobals } from '@/models/AppGlobals'
import { type ChatMessage, SendStatus } from '@/models/ChatMessage'
import { DatabaseElsewhereError } from '@/platform/database'
import { type ChatFrame, type ChatLine, lengthInFrame } from './ChatFrame'
import { ChatSocketManager } from './ChatSocketManager'
import { chatDeliveries } from './chatDeliveries'
import { chatSounds } from './chatSounds'
import { ChatBlobDao, type ChatMedia } from './database/ChatBlobDao'
import { ChatDatabase } from './database/ChatDatabase'
import { ChatMessageDao } from './database/ChatMessageDao'
import { messageIdBefore, stampMessage } from './messageId'

/*
 * The way of a message
 *
 * The message table is the queue. What `ChatMessageSender` has made is stored here, then shown, then sent, and its row says
 * how far it has come: so a page may die at any moment. When a line opens, everything unsent of the last day goes out first,
 * in the order written, one at a time; the server does once what comes twice. A line that brings no answer is renewed. Only
 * `chatDeliveries`, through which they leave, and this file change `sendStatu` of what the user has written.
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

const day = 24 * 3600_000
/** The server ends a line that brings a larger frame, and would do so for each try. */
const longestFrame = 16_000_000
const linePatience = 120_000

/** Messages whose red mark the user has tapped: they go out however old they are. */
const tapped = new Set<string>()
/** How many messages are being made ready or stored. */
let beginnings = 0
let lineTimer: ReturnType<typeof setTimeout> | undefined

const { inTurn, setStatus, end } = chatDeliveries

/** The server has passed it on under an id of its own: it stands last now, here as well. */
async function takeNewId(msgid: string, newId: string) {
  const message = await ChatMessageDao.rename(msgid, stampMessage(newId))
  if (!message) return
  ChatSocketManager.changes.next({ kind: 'status', msgid, status: SendStatus.delivered })
  ChatSocketManager.changes.next({ kind: 'message', message, replaces: msgid })
}

function settle({ ctrl, msgid = '', data, new_msgid, sendStatu }: ChatFrame): Promise<void> {
  if (ctrl === 'err') return setStatus(msgid, SendStatus.refused, String(data ?? ''))
  if (sendStatu === SendStatus.refused) return setStatus(msgid, SendStatus.waiting)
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
  if (chatDeliveries.line !== through) return
  const messages = await sortUnsent({ above: messageIdBefore(day), named: [...tapped] })
  for (const message of messages) {
    if (message.sendStatu === SendStatus.onItsWay) await chatDeliveries.send(message, through)
  }
}

function sendOrWait(message: ChatMessage) {
  if (chatDeliveries.begin(message)) return
  waitForLine()
  ChatOutbox.wantLine()
}

/** Without a line nothing seems to be on its way for long. */
function waitForLine() {
  lineTimer ??= setTimeout(() => {
    lineTimer = undefined
    inTurn(async () => {
      if (!chatDeliveries.line) await sortUnsent({})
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
    return beginnings === 0 && chatDeliveries.isEmpty
  },

  /** Some servers answer a message by sending it back. Unheard, it would be sent again. */
  isEcho: ({ ctrl = '', msgid = '', from }: ChatFrame) =>
    ['one', 'group'].includes(ctrl) && from === AppGlobals.currentUser?.username && chatDeliveries.has(msgid),

  /** An `ack`, an `err` or an echo. */
  receiveAnswer(answer: ChatFrame) {
    end(answer.msgid ?? '')
    // At once: it must not wait behind a picture that is on its way.
    settle(answer).catch((error) => AppLogger.error(error, 'ChatOutbox.receiveAnswer'))
  },

  /** A session has begun, without a line yet. */
  start: waitForLine,

  lineOpened(opened: ChatLine) {
    stopWaiting()
    chatDeliveries.lineOpened(opened)
    inTurn(() => sendWaiting(opened))
  },

  lineClosed() {
    chatDeliveries.lineClosed()
    waitForLine()
  },

  /** The end of a session, or of the tables in this window: the messages stay in their table. */
  close() {
    ChatOutbox.lineClosed()
    stopWaiting()
    chatDeliveries.forget()
    tapped.clear()
  },
}
