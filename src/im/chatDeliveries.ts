import { isMedia, messageKinds } from '@/agreed/messageKinds'
import { AppLogger } from '@/core/AppLogger'
import { within } from '@/core/within'
import { type ChatMessage, SendStatus } from '@/models/ChatMessage'
import type { ChatFrame, ChatLine } from './ChatFrame'
import { ChatSocketManager } from './ChatSocketManager'
import { ChatBlobDao } from './database/ChatBlobDao'
import { ChatMessageDao } from './database/ChatMessageDao'
import { encodeRecording } from './encodeRecording'

interface Delivery {
  message: ChatMessage
  /** How often it was sent without an answer. */
  sent: number
  timer?: ReturnType<typeof setTimeout>
}

const answerPatience = 30_000
/** For an encoder that has to be fetched first. */
const encoderPatience = 10_000
/** While an answer that may bring megabytes delays all others. */
const longPatience = 60_000
const mostSendings = 4

/** The messages that this window is sending, until they are answered. */
const deliveries = new Map<string, Delivery>()
let line: ChatLine | undefined
let turn = Promise.resolve()

/** Runs steps one after the other, in the order of the calls. */
function inTurn(step: () => Promise<void>) {
  turn = turn.then(step).catch((error) => AppLogger.error(error, 'chatDeliveries'))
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

/** This attempt is outdated: the connection has changed, or a newer delivery sends the message. */
const isOver = (delivery: Delivery, through: ChatLine) =>
  line !== through || deliveries.get(delivery.message.msgid as string) !== delivery

/**
 * Whether a recording is encoded, so that every phone can play it. If not, `transmit` runs again once it is. Messages that were
 * written later wait for it, to stay below it in the chat, but ten seconds at most.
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
    const isEncoded = await within(encoderPatience, encoding)
    // The encoder could not be loaded. That counts as a missing answer: the connection is renewed, and the message sent again.
    if (!isEncoded && !isOver(delivery, through)) awaitAnswer(delivery, through)
    return isEncoded
  } catch {
    // The encoder is slow, or has failed.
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

function awaitAnswer(delivery: Delivery, through: ChatLine) {
  const patience = ChatSocketManager.isFetching ? longPatience : answerPatience
  delivery.sent = Math.min(delivery.sent + 1, mostSendings)
  delivery.timer = setTimeout(() => missAnswer(delivery, through), patience)
}

/**
 * No answer: the connection may be dead, and is renewed. After four attempts it is not the connection: the message shows as
 * waiting, and is sent again on the next one.
 */
function missAnswer({ message, sent }: Delivery, through: ChatLine) {
  if (sent < mostSendings) return through.renew()
  inTurn(() => setStatus(message.msgid as string, SendStatus.waiting))
}

/** Sends the messages that `ChatOutbox` has stored: in order, through the open connection, and again until they are answered. */
export const chatDeliveries = {
  get line() {
    return line
  },

  get isEmpty() {
    return deliveries.size === 0
  },

  has: (msgid: string) => deliveries.has(msgid),
  inTurn,
  setStatus,
  end,

  /** Sends a message when its turn comes. False: there is no connection. */
  begin(message: ChatMessage): boolean {
    const delivery = deliver(message)
    const through = line
    if (through) inTurn(() => transmit(delivery, through))
    return through !== undefined
  },

  /** Sends at once: for steps that run `inTurn` themselves. */
  send: (message: ChatMessage, through: ChatLine) => transmit(deliver(message), through),

  lineOpened(opened: ChatLine) {
    line = opened
  },

  lineClosed() {
    line = undefined
    for (const { timer } of deliveries.values()) clearTimeout(timer)
  },

  forget: () => deliveries.clear(),
}
