import { first } from 'rxjs'
import { AppEvent, QVAppEventType } from '@/core/AppEventBloc'
import { AppLogger } from '@/core/AppLogger'
import { AppGlobals } from '@/models/AppGlobals'
import type { UserProfile } from '@/models/UserProfile'
import { startImageCodec } from '@/platform/media/imageCodec'
import { pushSdk } from '@/platform/pushSdk'
import { PreferencesStore } from '@/storage/PreferencesStore'
import { ChatSocketChannel } from './ChatSocketChannel'
import { ChatSocketManager } from './ChatSocketManager'
import { ChatContactDao } from './database/ChatContactDao'
import { offlineWindowKey } from './database/ChatDatabase'
import { ChatMessageDao } from './database/ChatMessageDao'
import { InteractionNoticeDao } from './database/InteractionNoticeDao'
import { dealWithReceiveMessage } from './dealWithReceiveMessage'
import { isHeard } from './isHeard'

async function unreadCount(): Promise<number> {
  const counts = await Promise.all([
    ChatMessageDao.unreadCount(),
    InteractionNoticeDao.countUnreadInteractions(),
    InteractionNoticeDao.countUnreadSystemNotices(undefined, { includeMessages: false }),
  ])
  return counts.reduce((sum, count) => sum + count)
}

async function prepareAccount(user: UserProfile) {
  await ChatContactDao.ensureOwnRow(user, true)
  const hasNews = (await unreadCount()) > 0
  if (hasNews) AppGlobals.appEventBloc.add(new AppEvent({ type: QVAppEventType.showbadge, value: 1, index: 2 }))
}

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
    if (user) prepareAccount(user).catch((error) => AppLogger.error(error, 'chatSession'))
  },

  end: () => ChatSocketChannel.close(),
}
