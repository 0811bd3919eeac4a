import type { ChatFrame } from '@/im/ChatFrame'
import { ChatSocketManager } from '@/im/ChatSocketManager'
import { ChatDatabase } from '@/im/database/ChatDatabase'
import { dealWithReceiveMessage } from '@/im/dealWithReceiveMessage'
import { nextMessageId } from '@/im/messageId'
import { readOfflineMessage } from '@/im/OfflineWindow'
import { AppGlobals } from '@/models/AppGlobals'
import { UserProfile } from '@/models/UserProfile'

/** Receives a message from each of this many friends, as after a time offline. `run` measures it. */
export async function readBatch(messages: number, run: (read: () => Promise<void>) => Promise<void>) {
  const account = `traveller ${crypto.randomUUID()}`
  AppGlobals.currentUser = UserProfile.of({ username: account })
  AppGlobals.switchTablesTo(account)
  const frames = Array.from({ length: messages }, (_, place): ChatFrame => {
    const from = `friend${place}`
    const sender_info = { nickname: from }
    return { ctrl: 'one', msgid: nextMessageId(), msgtype: '1', from, to: account, data: '在吗', sender_info }
  })
  await ChatDatabase.open()
  ChatSocketManager.handleFrames = dealWithReceiveMessage
  ChatSocketManager.lineOpened({
    async send({ cmd, msgid }) {
      // The reply repeats the `msgid` of the request and is delivered before `send` resolves.
      // Other commands get no reply but still count as sent.
      if (cmd === 'offline')
        ChatSocketManager.receiveMessage({ ctrl: cmd, msgid, msgs: frames, send_tm: '1781505127.5' })
      return true
    },
    renew: () => {},
  })
  await run(readOfflineMessage)
  ChatSocketManager.close()
}
