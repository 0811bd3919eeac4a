/*
 * Draws one chat message as a list item. Server messages and order notices become a bare
 * paragraph, while the rest get a head picture beside their body, and the user's own also a mark
 * of how sending went. The body is picked from a table by `msgtype`, with a plain text bubble as
 * the fallback. No state is held here: whose message it is gets worked out on each render, and
 * taps go out to AudioRecorderManager and ChatOutbox.
 */
import { CheckOutline, ClockCircleOutline, ExclamationCircleFill, SoundOutline } from 'antd-mobile-icons'
import type { ReactNode } from 'react'
import { ChatOutbox } from '@/im/ChatOutbox'
import { ForwardNotice } from '@/im/database/ForwardNotice'
import { AudioRecorderManager } from '@/media/capture/AudioRecorderManager'
import { AppGlobals } from '@/models/AppGlobals'
import type { ChatConversation } from '@/models/ChatConversation'
import { type ChatMessage, SendStatus } from '@/models/ChatMessage'
import { OrderMessage } from '@/models/OrderMessage'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { WorkDetailLoader } from '@/works/WorkDetailLoader'
import { ChatPicture } from './ChatPicture'
import styles from './MessageRow.module.css'

interface MessageRowProps {
  message: ChatMessage
  /** Of what somebody else has written. */
  author?: ChatConversation
  /**
   * Decides whether a nickname stands above the words, and then just for messages of others.
   */
  isGroup: boolean
}

/** What no person has written. */
const isNote = ({ sender, msgtype }: ChatMessage) => sender === 'server' || msgtype === '9'
/**
 * For '9' the data is a map in text form, of which the order's title is shown; a server note's
 * data is shown as it is.
 */
const noteOf = ({ msgtype, data }: ChatMessage) =>
  msgtype === '9' ? `订单「${OrderMessage.fromMapText(data).title}」` : data

export function MessageRow({ message, author, isGroup }: MessageRowProps) {
  // May be absent, hence the `?.` below: a message with a sender then counts as somebody else's.
  const me = AppGlobals.currentUser
  const isMine = message.sender === me?.username
  return (
    <li className={styles.row}>
      {message.showTime === 1 && <time className={styles.note}>{message.send_tm.slice(5, 16)}</time>}
      {isNote(message) ? (
        <p className={styles.note}>{noteOf(message)}</p>
      ) : (
        <div className={isMine ? styles.mine : styles.message}>
          <NetworkImageView
            address={isMine ? me?.photo_url : author?.photo_url}
            imageType={QVImageType.head_circle_100}
            width={40}
          />
          <div className={styles.words}>
            {isGroup && !isMine && <span className={styles.name}>{author?.nickname}</span>}
            <Content message={message} />
          </div>
          {isMine && <SendMark message={message} />}
        </div>
      )}
    </li>
  )
}

/**
 * Keyed by `msgtype`; the numeric keys are strings at run time, so '2' finds `2`. The `undefined`
 * in the type makes callers handle a type without an entry.
 */
const contents: Record<string, ((message: ChatMessage) => ReactNode) | undefined> = {
  2: (message) => <ChatPicture message={message} />,
  12: (message) => <ChatPicture message={message} />,
  3: ({ msgid = '', other1 }) => (
    <DebouncedTapArea
      className={styles.bubble}
      aria-label={`语音${Number(other1)}秒`}
      onTap={() => AudioRecorderManager.playVoiceMessage(msgid)}
    >
      <SoundOutline /> {Number(other1)}″
    </DebouncedTapArea>
  ),
  10: (message) => <WorkDetailLoader notice={ForwardNotice.fromMessage(message)} />,
}

/**
 * A missing `msgtype` becomes '', which has no entry, so the optional call gives undefined and the
 * text bubble is drawn.
 */
const Content = ({ message }: { message: ChatMessage }) =>
  contents[message.msgtype ?? '']?.(message) ?? <p className={styles.bubble}>{message.data}</p>

/** Whether the message is on its way, sent or not sent. */
function SendMark({ message: { msgid = '', sendStatu } }: { message: ChatMessage }) {
  if (sendStatu === SendStatus.delivered) return <CheckOutline className={styles.mark} aria-label="已发送" />
  if (sendStatu === SendStatus.onItsWay) return <ClockCircleOutline className={styles.mark} aria-label="发送中" />
  // Whatever is neither delivered nor on its way ends here, an absent status included.
  return (
    <DebouncedTapArea
      data-small
      className={styles.unsent}
      aria-label="未发送，点按重发"
      onTap={() => ChatOutbox.resend(msgid)}
    >
      <ExclamationCircleFill />
    </DebouncedTapArea>
  )
}
