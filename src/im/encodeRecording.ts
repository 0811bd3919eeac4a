import { messageKinds } from '@/agreed/messageKinds'
import { voiceCodec } from '@/platform/media/voiceCodec'
import { ChatBlobDao } from './database/ChatBlobDao'
import { ChatDatabase } from './database/ChatDatabase'

const underWay = new Map<string, Promise<boolean>>()

async function encode(msgid: string): Promise<boolean> {
  const spoken = await ChatBlobDao.loadMedia(msgid, { thumbnail: false })
  if (!spoken || !voiceCodec.isNeededFor(spoken)) return true
  const voice = await voiceCodec.toAac(new Blob([spoken as Uint8Array<ArrayBuffer>]))
  if (!voice) return false
  const data = new Uint8Array(await voice.arrayBuffer())
  const database = await ChatDatabase.open()
  await database.transaction(ChatBlobDao.mediaStatements(msgid, messageKinds.voice, { data }))
  return true
}

/**
 * Encodes a stored recording before it is sent, if other phones could not play it: it was stored as recorded, to show in the
 * chat at once. Resolves to false if the encoder could not be loaded. Fails if the recording cannot be encoded.
 */
export function encodeRecording(msgid: string): Promise<boolean> {
  const encoding = underWay.get(msgid) ?? encode(msgid).finally(() => underWay.delete(msgid))
  underWay.set(msgid, encoding)
  return encoding
}
