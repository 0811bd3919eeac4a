import { filter, firstValueFrom, from, map, merge, timer } from 'rxjs'
import { SendStatus } from '@/models/ChatMessage'
import { ChatSocketManager } from './ChatSocketManager'
import { ChatMessageDao } from './database/ChatMessageDao'

const patience = 10_000

/** A message that is not found has been delivered: the server has given it another id. */
async function readStatus(msgid: string) {
  const message = await ChatMessageDao.find(msgid)
  return message ? message.sendStatu : SendStatus.delivered
}

/**
 * What has become of a message that was handed to `ChatOutbox.send`: delivered, refused, or waiting, if no answer has come for
 * ten seconds. A waiting message is sent later by itself.
 */
export function outcomeOf(msgid: string): Promise<SendStatus> {
  const told = ChatSocketManager.changes.pipe(
    map((change) => (change.kind === 'status' && change.msgid === msgid ? change.status : undefined)),
  )
  const late = timer(patience).pipe(map(() => SendStatus.waiting))
  const isOutcome = (status?: SendStatus) => status !== undefined && status !== SendStatus.onItsWay
  return firstValueFrom(merge(told, from(readStatus(msgid)), late).pipe(filter(isOutcome))) as Promise<SendStatus>
}
