import { messageKinds, traitsOf } from '../../src/agreed/messageKinds.ts'
import { stepText } from '../orders/orderStatuses.ts'
import type { PushNotification } from '../tables/push.ts'
import type { Frame } from './frame.ts'

const noExtras = { port: '', id: '', status: '', nickname: '', photo_url: '', nid_type: '' }

/** What a phone shows about a frame while its app is closed; nothing for news that can wait until it is opened. */
export function notificationOf(frame: Frame): PushNotification | undefined {
  // The user's own step.
  if (frame.isRead === 1) return undefined
  const data = Object(frame.data) as Record<string, string>
  if (frame.ctrl === 'one' && frame.msgtype === messageKinds.orderCard) {
    const { title = '', status = '', order_id = '' } = data
    const content = `订单${stepText(status) || '有新进展'}`
    return { title, content, extras: { ...noExtras, port: 'one', id: order_id, status } }
  }
  if (frame.ctrl === 'comment') {
    const { from_username = '', from_nickname = '', nid = '', nid_type = '', comment1 = '', comment2 } = data
    const content = comment2 ? `回复：${comment2}` : `评论：${comment1}`
    return {
      title: from_nickname,
      content,
      extras: { ...noExtras, port: 'comment', id: nid, nid_type, sender: from_username },
    }
  }
  // Own messages come without it.
  const sender = frame.sender_info as { username: string; nickname: string; photo_url: string } | undefined
  if (!sender) return undefined
  const { nickname, photo_url } = sender
  const content = traitsOf({ msgtype: frame.msgtype }).preview || String(frame.data)
  const extras = { ...noExtras, port: 'advice', id: sender.username, nickname, photo_url }
  if (frame.ctrl === 'one') return { title: nickname, content, extras }
  const ofGroup = { ...noExtras, port: 'group', id: String(frame.to), sender: sender.username }
  return { title: nickname, content, extras: ofGroup }
}
