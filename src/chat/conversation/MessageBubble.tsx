/*
 * Draws a chat message of any kind but an order card: the avatar, the content and, for the user's
 * own messages, a mark of the sending state. `kind` picks the content component from a table, and
 * the sender decides the side and whether a name is shown. A tap on the mark of an unsent message
 * leads through a confirmation to `resend`, which reads the members again before `ChatOutbox` gets
 * the id. The state shown comes from the `status` prop, not from the message.
 */
import { ExclamationCircleFill } from 'antd-mobile-icons'
import { type ComponentType, useEffect, useState } from 'react'
import { groupRoleNames } from '@/agreed/groupRoles'
import type { KindName } from '@/agreed/messageKinds'
import { Relation } from '@/agreed/Relation'
import { attempt } from '@/core/attempt'
import { navigator } from '@/core/navigator'
import { parseMapString } from '@/core/parseMapString'
import { RouteTable } from '@/core/RouteTable'
import { useSubject } from '@/core/useSubject'
import { notMember } from '@/im/ChatMessageSender'
import { ChatOutbox } from '@/im/ChatOutbox'
import { isInGroup } from '@/im/chatId'
import { ChatContactDao } from '@/im/database/ChatContactDao'
import { ForwardNotice } from '@/im/database/ForwardNotice'
import { readMembers } from '@/im/openChat'
import { isOwnRecord } from '@/im/readContacts'
import { useTableValue } from '@/im/useTableValue'
import { AppGlobals } from '@/models/AppGlobals'
import type { ChatConversation } from '@/models/ChatConversation'
import { type ChatMessage, SendStatus } from '@/models/ChatMessage'
import { openUserHome } from '@/people/openUserHome'
import { showToast } from '@/platform/showToast'
import { ConfirmDialog } from '@/ui/dialogs/ConfirmDialog'
import { SmallSpinner } from '@/ui/dialogs/LoadingDialog'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { WorkDetailLoader } from '@/works/WorkDetailLoader'
import { ChatPicture } from './ChatPicture'
import styles from './MessageBubble.module.css'
import { VoiceMessageBubble } from './VoiceMessageBubble'

/** Order cards are shown without a bubble. */
type SpokenKind = Exclude<KindName, 'orderCard'>

export interface MessageBubbleProps {
  message: ChatMessage
  /**
   * The key into `contents`. The caller has to sort out order cards first, because that table has
   * no entry for them.
   */
  kind: SpokenKind
  /** The message's status. `message` changes in place: only a prop of its own makes the memoized row draw anew. */
  status: number | undefined
  /**
   * Gives the roles for the name label, and is the chat whose members are read again before a
   * message is resent.
   */
  chat: ChatConversation
  /** Undefined for a user who has left the group since. */
  author: ChatConversation | undefined
}

/** A message beside its author's avatar. The user's own messages are on the other side. */
export function MessageBubble({ message, kind, status, chat, author }: MessageBubbleProps) {
  const me = AppGlobals.currentUser
  const isMine = message.sender === me?.username
  // Called for the user's own messages too, because a hook may not depend on a condition. Its
  // result is then left aside in favour of `me`.
  const other = useAuthor(message.sender, author)
  const person = isMine ? me : other
  // Read through the subject, because the props of the memoized row stay the same when the user's
  // photo changes.
  const ownFace = useSubject(AppGlobals.user, (user) => user?.photo_url)
  // The capital letter makes JSX treat this as a component. The table lies outside the function,
  // so the same kind gives the same component at each drawing, and its state is kept.
  const Content = contents[kind]
  return (
    <div className={isMine ? styles.mine : styles.theirs} data-marked={isMarked(status) || undefined}>
      <DebouncedTapArea
        aria-label={person?.nickname || '用户'}
        onTap={() => person && openUserHome(person.username, person.nickname)}
      >
        <NetworkImageView
          address={isMine ? ownFace : other?.photo_url}
          imageType={QVImageType.head_circle_200}
          width={45}
        />
      </DebouncedTapArea>
      <div className={styles.words}>
        {!isMine && isInGroup(message) && <span className={styles.name}>{senderLabel(other, chat.member_roles)}</span>}
        <Content message={message} isMine={isMine} />
      </div>
      {isMine && <SendMark msgid={message.msgid} status={status} chat={chat} />}
    </div>
  )
}

/** The author of a message. One who has left the group is still found among the contacts. */
function useAuthor(username: string | undefined, member: ChatConversation | undefined) {
  const [author, setAuthor] = useState<ChatConversation>()
  // The contacts are asked only if the group has no such member and the message names a sender.
  const isUnknown = !member && username !== undefined
  useEffect(() => {
    if (isUnknown) attempt('useAuthor', () => ChatContactDao.findByUsername(username)).then(setAuthor)
  }, [isUnknown, username])
  // The member takes precedence, even if a contact was found earlier. Until one of them is there,
  // the avatar is labelled 用户 and a tap on it does nothing.
  return member ?? author
}

/** The name of a group's member with the role: 白露-化妆师. */
function senderLabel(sender: ChatConversation | undefined, roles: string | undefined): string {
  // The map leads from role to username, so one user can hold several roles, and each of them is
  // kept here.
  const held = Object.entries(parseMapString(roles)).filter(([, username]) => username === sender?.username)
  // A role without an entry in `groupRoleNames` adds nothing to the label.
  const names = held.flatMap(([role]) => groupRoleNames[role] ?? [])
  // Names A and B become (A,B), a single name stays without brackets, and no name gives undefined.
  const label = names.length > 1 ? `(${names.join(',')})` : names[0]
  // Dropping empty parts avoids a stray hyphen: without a role only the nickname is left, and
  // without both the label is an empty string.
  return [sender?.nickname, label].filter(Boolean).join('-')
}

const Words = ({ message }: { message: ChatMessage }) => (
  <>
    <p className={styles.text}>{message.data}</p>
    {message.ctrl === 'askf' && <OpenRequest from={message.from} />}
  </>
)

/** Leads to the friend requests, if this one is still open: writing back does not answer it. */
function OpenRequest({ from = '' }: { from?: string }) {
  // `askf` in the message says only that a request was made. Whether it is still open is read from
  // the contact.
  const asker = useTableValue(() => ChatContactDao.findByUsername(from))
  // This also holds while the contact is not loaded or does not exist: the relation is then
  // undefined, and no link is drawn.
  if (asker?.relation !== Relation.hasAsked) return null
  return (
    <DebouncedTapArea
      className={styles.request}
      onTap={() => navigator.push(RouteTable.untreatedFriendPage, { asker: from })}
    >
      请求加你为好友，去处理
    </DebouncedTapArea>
  )
}

function ForwardCard({ message }: { message: ChatMessage }) {
  const notice = ForwardNotice.fromMapText(message.data)
  // Without a `nid` there is no work to load, so a line of text stands in for the card.
  if (notice.nid) return <WorkDetailLoader notice={notice} sender={message.sender} />
  return <p className={styles.text}>无法显示此消息</p>
}

/**
 * The `Record` type makes the compiler demand an entry for each new kind other than `orderCard`.
 * The components share one set of props, though `Words` and `ForwardCard` make no use of `isMine`.
 */
const contents: Record<SpokenKind, ComponentType<{ message: ChatMessage; isMine: boolean }>> = {
  text: Words,
  picture: ChatPicture,
  voice: VoiceMessageBubble,
  forwardCard: ForwardCard,
  sharedPicture: ChatPicture,
}

/**
 * Shared by the row's `data-marked` and by `SendMark`, so that both agree. An undefined status
 * counts as unmarked.
 */
const isMarked = (status: number | undefined) =>
  status === SendStatus.onItsWay || status === SendStatus.waiting || status === SendStatus.refused

async function resend(msgid: string, chat: ChatConversation) {
  // Read at the time of the tap, since the user may have left the group after the message was
  // written.
  const members = await readMembers(chat)
  if (members.some(isOwnRecord)) await ChatOutbox.resend(msgid)
  else showToast(notMember)
}

interface SendMarkProps {
  msgid: string | undefined
  status: number | undefined
  chat: ChatConversation
}

/** Whether a message of the user's is on its way, or was not sent. */
function SendMark({ msgid = '', status, chat }: SendMarkProps) {
  // Has to come before the check of `isMarked`, which is true for this status as well: a message
  // on its way must not offer to be sent again.
  if (status === SendStatus.onItsWay) {
    return (
      <span className={styles.onItsWay} role="status" aria-label="发送中">
        <SmallSpinner atOnce />
      </span>
    )
  }
  // Past this line the status is `waiting` or `refused`, and both offer the same way to resend.
  if (!isMarked(status)) return null
  const offer = () =>
    ConfirmDialog.show('确定重新发送吗?', { cancelText: '取消', onConfirm: () => resend(msgid, chat) })
  return (
    <DebouncedTapArea data-small className={styles.unsent} aria-label="未发送，点按重发" onTap={offer}>
      <ExclamationCircleFill />
    </DebouncedTapArea>
  )
}
