import { first } from 'rxjs'
import { attempt } from '@/core/attempt'
import { AppGlobals } from '@/models/AppGlobals'
import { startImageCodec } from '@/platform/media/imageCodec'
import { pushSdk } from '@/platform/pushSdk'
import { PreferencesStore } from '@/storage/PreferencesStore'
import { ChatSocketChannel } from './ChatSocketChannel'
import { ChatSocketManager } from './ChatSocketManager'
import { ChatContactDao } from './database/ChatContactDao'
import { offlineWindowKey } from './database/ChatDatabase'
import { dealWithReceiveMessage } from './dealWithReceiveMessage'
import { isHeard } from './isHeard'
import { unreadCounts } from './unreadCounts'

/** Whoever sends his first photo may have no line. */
function preparePictures() {
  const isUp = ChatSocketChannel.state.pipe(first((state) => state === 'up'))
  if (!import.meta.env.SSR) isUp.subscribe(startImageCodec)
}

export interface ChatStart {
  /** Not when the app starts with somebody signed in. */
  isLogin: boolean
}

/** Messaging, from a login or the start of the app to the end of the session. Whoever imports this loads all of it. */
export const chatSession = {
  start({ isLogin }: ChatStart) {
    ChatSocketManager.handleFrames = dealWithReceiveMessage
    pushSdk.isWanted = isHeard
    if (isLogin) {
      // The phone may lack what its user has written and read elsewhere meanwhile.
      PreferencesStore.remove(offlineWindowKey())
      // Else the browser clears the chats when the phone gets full. It is missing over plain http.
      globalThis.navigator?.storage?.persist?.()
    }
    ChatSocketChannel.connect()
    preparePictures()
    const user = AppGlobals.currentUser
    if (user) attempt('chatSession', () => ChatContactDao.ensureOwnRow(user, true))
    unreadCounts.start()
  },

  end() {
    ChatSocketChannel.close()
    unreadCounts.end()
  },
}
