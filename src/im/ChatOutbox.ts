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
 * How a message is sent
 *
 * The message table is the send queue, so a page may die at any moment. What `ChatMessageSender` has made is stored here, then
 * shown, then sent, and `sendStatu` in its row says how far it has come. When a connection opens, all unsent messages of the
 * last day go out first, one at a time, in the order written. Sending is idempotent: the server ignores a message that it
 * already has. If no answer comes, the connection is renewed. Only this file and `chatDeliveries`, which sends, change
 * `sendStatu` of the user's own messages.
 *
 * `ChatSocketChannel` keeps the connection open. A frame that it receives either answers a message, and comes here, or goes to
 * `ChatSocketManager`: answers to commands, and news. News wait in a queue for `dealWithReceiveMessage`, which stores them.
 * Only then are they acknowledged to the server, and after that told to the screens, by `ChatSocketManager.changes`. The server
 * sends again what was not acknowledged: that finds its row by its msgid.
 */

/**
 * A message as it will be stored. For a picture or a recording, `media` holds the bytes. The message's own `data` and `other1` then both
 * hold the size of the picture, or the seconds of the recording.
 */
export interface OutgoingMessage {
  message: ChatMessage
  media?: ChatMedia
}

/** Nothing was stored or sent. The text is for the user. */
export class MessageRefusedError extends Error {}

const day = 24 * 3600_000
/** The server closes a connection that brings a larger frame, and would do so at each attempt. */
const longestFrame = 16_000_000
const linePatience = 120_000

/** Messages whose red mark the user has tapped: they are sent however old they are. */
const tapped = new Set<string>()
/** How many messages are being prepared or stored. */
let beginnings = 0
let lineTimer: ReturnType<typeof setTimeout> | undefined

const { inTurn, setStatus, end } = chatDeliveries

/** The server has given the message a new id, which sorts last: it moves to the end of the chat here, too. */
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

/** Marks unsent messages as on their way if they are wanted, the others as waiting, and tells the screens. */
async function sortUnsent(wanted: { above?: string; named?: string[] }): Promise<ChatMessage[]> {
  const messages = await ChatMessageDao.sortUnsent(wanted)
  for (const { msgid, sendStatu } of messages) {
    ChatSocketManager.changes.next({ kind: 'status', msgid: msgid as string, status: sendStatu as SendStatus })
  }
  return messages
}

/** Messages older than a day wait for a tap: last week's "I am at the door" must not arrive today. */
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
  ChatSocketManager.wantLine()
}

/** After two minutes without a connection, unsent messages show as waiting, no longer as on their way. */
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
  // Another user may have signed in while a picture was prepared.
  if (message.from !== AppGlobals.currentUser?.username) throw new MessageRefusedError('登录已失效，请重新登录')
  if (message.msgtype === messageKinds.text && message.data.length > longest.message) {
    throw new MessageRefusedError(`消息不能超过${longest.message}字`)
  }
  if (media?.data.length === 0) throw new MessageRefusedError('文件是空的，无法发送')
  if (media && lengthInFrame(media.data) > longestFrame) throw new MessageRefusedError('文件太大，无法发送')
}

export const ChatOutbox = {
  /**
   * Prepares a message by `work`. Meanwhile the outbox is not empty, which keeps a hidden page connected for a while: users
   * send a photo and put the phone away.
   */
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
    // A photo may have waited for days until the app was started again.
    const isOld = msgid < messageIdBefore(day)
    message.isRead = 1
    message.sendStatu = isOld ? SendStatus.waiting : SendStatus.onItsWay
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
    if (!isOld) sendOrWait(message)
  },

  /** The user has tapped the red mark of an unsent message. */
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

  /** Some servers acknowledge a message by sending it back. If that were ignored, the message would be sent again. */
  isEcho: ({ ctrl = '', msgid = '', from }: ChatFrame) =>
    ['one', 'group'].includes(ctrl) && from === AppGlobals.currentUser?.username && chatDeliveries.has(msgid),

  /** An `ack`, an `err` or an echo. */
  receiveAnswer(answer: ChatFrame) {
    end(answer.msgid ?? '')
    // Not `inTurn`: it must not wait behind a picture that is being sent.
    settle(answer).catch((error) => AppLogger.error(error, 'ChatOutbox.receiveAnswer'))
  },

  /** A session has begun, and there is no connection yet. */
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

  /** At the end of a session, or when another window takes the database. Unsent messages stay in their table. */
  close() {
    ChatOutbox.lineClosed()
    stopWaiting()
    chatDeliveries.forget()
    tapped.clear()
  },
}
