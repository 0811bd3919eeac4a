import { AppLogger } from '@/core/AppLogger'
import { recordOf, text } from '@/models/decodeRecord'
import { postUntilAnswered } from '@/net/postUntilAnswered'
import { pushSdk, setUpPush } from '@/platform/pushSdk'

/** What a notification is about. */
export class PushMessage extends recordOf({
  /** "one" an order, "advice" a private message, "group" one in a group, "comment" a comment. */
  port: text,
  /** Of the order, the sender, the group or the entry. */
  id: text,
  /** The author of the group message or of the comment. */
  sender: text,
  /** Of the order. */
  status: text,
  nickname: text,
  photo_url: text,
  nid_type: text,
  /** "1": from the staff, to all users. */
  for_all: text,
}) {}

/** Lets the server reach this device while the app is out of sight. */
export const PushService = {
  setTags: (tags: readonly string[]) => pushSdk.setTags(tags),

  /** After a login: the notifications of the account come to this device. */
  async bindRegistrationId() {
    // Not awaited: the user may take a while to answer the browser's question for permission.
    setUpPush({ mayAsk: true }).catch((error) => AppLogger.warning(error, 'setUpPush'))
    await postUntilAnswered('/web/bind_registerid/', { register_id: pushSdk.registerId() })
  },

  /** At the end of a session, with which the server drops the binding of this device by itself. */
  async end() {
    pushSdk.stop()
    // Called before `forgetId`, because the tags belong to the old id.
    const untagged = pushSdk.setTags([])
    pushSdk.forgetId()
    await Promise.all([pushSdk.clearAllNotifications(), untagged])
  },
}
