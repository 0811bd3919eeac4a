import { AppLogger } from '@/core/AppLogger'
import { eventBus, OrderCardEvent, PushMessageEvent } from '@/core/eventBus'
import { AppGlobals } from '@/models/AppGlobals'
import { recordOf, text } from '@/models/decodeRecord'
import { MainTab, setBadge } from '@/models/mainTabs'
import { OrderMessage } from '@/models/OrderMessage'
import type { SomeStatuses } from '@/models/OrderStatus'
import { ApiClient } from '@/net/ApiClient'
import { pushSdk, setUpPush } from '@/platform/pushSdk'

/** What a notification is about. */
export class PushMessage extends recordOf({
  /** "one" an order, "advice" a private message, "group" one in a group, "comment" a comment. */
  port: text,
  /** Of the order, the sender, the group or the entry. */
  id: text,
  /** Who speaks in the group, or comments. */
  sender: text,
  /** Of the order. */
  status: text,
  nickname: text,
  photo_url: text,
  nid_type: text,
}) {}

/** Lets the server reach this device while the app is out of sight. */
export const PushService = {
  setTags: (tags: readonly string[]) => pushSdk.setTags(tags),

  /** After a login: the notifications of the account come to this device. */
  async bindRegistrationId() {
    // The user may take his time to answer the question.
    setUpPush({ mayAsk: true }).catch((error) => AppLogger.warning(error, 'setUpPush'))
    await ApiClient.post('/web/bind_registerid/', { register_id: pushSdk.registerId() })
  },

  /** At the end of a session. The server has dropped the binding with it. */
  async end() {
    pushSdk.stop()
    await Promise.all([pushSdk.clearAllNotifications(), pushSdk.setTags([])])
  },
}

/** Which news about an order count for its list, by the order's status. */
const refreshKinds: Record<'customer' | 'photographer', SomeStatuses<number>> = {
  customer: { 1: 0, 3: 0, 5: 0, 6: 0, 8: 0, 10: 0, 11: 0, 12: 0, 13: 1 },
  // Without his answer, an order in 3 lapses after a day.
  photographer: { 3: 3, 6: 2, 10: 2 },
}

/** An order card has come. `username` is the customer's, on both phones. */
export function handlePushMessage(data: unknown) {
  const { username, order_id, status = '' } = OrderMessage.fromJson(data)
  eventBus.fire(new OrderCardEvent(order_id, status))
  const side = username === AppGlobals.currentUser?.username ? 'customer' : 'photographer'
  const kind = refreshKinds[side][status]
  if (kind === undefined) return
  eventBus.fire(new PushMessageEvent(kind))
  setBadge(MainTab.orders, 1)
}
