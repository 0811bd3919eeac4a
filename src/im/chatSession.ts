import { AppLogger } from '@/core/AppLogger'
import { AppGlobals } from '@/models/AppGlobals'
import { PreferencesStore } from '@/storage/PreferencesStore'
import { ChatSocketChannel } from './ChatSocketChannel'
import { ChatSocketManager } from './ChatSocketManager'
import { ChatContactDao } from './database/ChatContactDao'
import { offlineWindowKey } from './database/ChatDatabase'
import { dealWithReceiveMessage } from './dealWithReceiveMessage'
import { fetchLists } from './fetchLists'
import { readOfflineMessage } from './OfflineWindow'

ChatSocketManager.handleFrames = dealWithReceiveMessage
ChatSocketChannel.fetchLists = fetchLists
ChatSocketChannel.readOfflineMessage = readOfflineMessage

export interface ChatStart {
  /** Not when the app starts with somebody signed in. */
  isLogin: boolean
}

/** Messaging, from a login or the start of the app to the end of the session. Whoever imports this loads all of it. */
export const chatSession = {
  start({ isLogin }: ChatStart) {
    if (isLogin) {
      // The phone may lack what its user has written and read elsewhere meanwhile.
      PreferencesStore.remove(offlineWindowKey())
      // Else the browser clears the chats when the phone gets full. It is missing over plain http.
      globalThis.navigator?.storage?.persist?.()
    }
    ChatSocketChannel.connect()
    const user = AppGlobals.currentUser
    if (user) ChatContactDao.ensureOwnRow(user, true).catch((error) => AppLogger.error(error, 'chatSession'))
  },

  end: () => ChatSocketChannel.close(),
}
