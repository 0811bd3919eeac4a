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

/** Preloads the image codec as soon as the phone is online: the user may be offline when sending the first photo. */
function preparePictures() {
  const isUp = ChatSocketChannel.state.pipe(first((state) => state === 'up'))
  if (!import.meta.env.SSR) isUp.subscribe(startImageCodec)
}

export interface ChatStart {
  /** False when the app starts with a user who has signed in before. */
  isLogin: boolean
}

/** Messaging, from a login or the start of the app to the end of the session. An import of this file loads all of it. */
export const chatSession = {
  start({ isLogin }: ChatStart) {
    ChatSocketManager.handleFrames = dealWithReceiveMessage
    pushSdk.isWanted = isHeard
    if (isLogin) {
      // Fetches the whole last week: the user may have written and read on other devices meanwhile.
      PreferencesStore.remove(offlineWindowKey())
      // Else the browser may delete the chats when the phone is full. `storage` is missing over plain http.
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
