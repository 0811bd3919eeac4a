import { filter, Subscription } from 'rxjs'
import { OrderStatus } from '@/agreed/OrderStatus'
import { navigator } from '@/core/navigator'
import { ChatContactDao } from '@/im/database/ChatContactDao'
import { openChat } from '@/im/openChat'
import { PushMessage } from '@/im/PushService'
import { AppGlobals } from '@/models/AppGlobals'
import { MainTab, showTab } from '@/models/mainTabs'
import { UserProfile } from '@/models/UserProfile'
import { appLifecycle } from '@/platform/appWindow'
import { pushSdk } from '@/platform/pushSdk'
import { openEntry } from '@/works/openEntry'

/** Opens the subject of a tapped notification, as long as the main page is open. */
export function registerPushHandlers(): Subscription {
  const subscription = new Subscription()
  subscription.add(
    pushSdk.opened.pipe(filter((payload) => payload !== undefined)).subscribe((payload) => {
      pushSdk.opened.next(undefined)
      handlePushPayload(payload)
    }),
  )
  subscription.add(
    appLifecycle.subscribe((event) => {
      if (event === 'resumed' && navigator.mainTab === MainTab.messages) pushSdk.clearAllNotifications()
    }),
  )
  pushSdk.clearAllNotifications()
  return subscription
}

/** Goes to the tab that the notification belongs to, and from there to its page. */
export async function handlePushPayload(payload: unknown) {
  pushSdk.clearAllNotifications()
  const message = PushMessage.fromJson(payload)
  if (!AppGlobals.currentUser) return
  const tab = { one: MainTab.orders, advice: MainTab.messages, group: MainTab.messages }[message.port ?? '']
  if (tab !== undefined) showTab(tab)
  await openNotification(message)
}

async function openNotification({ port, id = '', status, nickname, photo_url, nid_type = '' }: PushMessage) {
  if (port === 'one') {
    // Loaded on demand: it belongs to the code of the orders, not to that of the chats.
    const { openOrderCard } = await import('@/orders/openOrderCard')
    // Without a status, the order's own page opens, which asks the photographer for the photos to deliver.
    await openOrderCard(id, status === OrderStatus.toDeliver ? undefined : status)
  }
  if (port === 'advice') {
    const contact = await ChatContactDao.ensureOwnRow(UserProfile.of({ username: id, nickname, photo_url }))
    await openChat(contact)
  }
  if (port === 'group') {
    // Loaded on demand: else all pages that can open a chat would load the scripts of the chats at once.
    const { chatInGroup } = await import('@/people/chatWith')
    await chatInGroup(id)
  }
  if (port === 'comment') await openEntry({ nid: id, nid_type })
}
