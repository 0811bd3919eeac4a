/*
 * Turns one notice record into a row for a like, a mention, a follow or a comment. An item puts
 * its sentence together in a `Deed` and leaves time, unread dot and layout to `NoticeRow`. A tap
 * marks the notice as read and then opens its entry, the sender's home page or a sheet of choices;
 * nobody awaits the marking, so opening doesn't wait for the table. The wording hangs on
 * `nid_type`, which says what the notice is about, except in a follow notice, where the same field
 * tells the follow state.
 */
import { rowOf } from '@/agreed/codes'
import { type EachEntryKind, entryKinds } from '@/agreed/entryKinds'
import { InteractionNoticeDao } from '@/im/database/InteractionNoticeDao'
import type { CommentNotice, LikeNotice } from '@/im/database/NoticeMessageRecord'
import { AppGlobals } from '@/models/AppGlobals'
import { FollowButton } from '@/people/FollowButton'
import { openUserHome } from '@/people/openUserHome'
import { colors } from '@/ui/colors'
import { ActionSheet } from '@/ui/dialogs/ActionSheet'
import { Text } from '@/ui/Text'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { openEntry } from '@/works/openEntry'
import styles from './InteractionItem.module.css'
import { NoticeRow } from './NoticeRow'
import { replyToComment } from './replyToComment'

/** There are no notices about circles. */
const kindNames: EachEntryKind<string> = {
  work: '作品',
  post: '说说',
  article: '文章',
  story: '故事',
  series: '摄影服务',
  circle: '',
  comment: '评论',
}
/**
 * Whatever `rowOf` leaves undefined becomes '', the value that a circle has too, so a caller can
 * leave out an unnamed kind with one falsy test.
 */
const nameOfKind = (code: string | undefined) => rowOf(entryKinds, kindNames, code) ?? ''

/** A post has no page of its own: the notice shows all of it. */
const isPost = ({ nid_type }: LikeNotice | CommentNotice) => nid_type === entryKinds.post
/**
 * Decides how `title` is read: in a like of a comment it holds the code of a kind, not words for
 * the user.
 */
const isAboutComment = ({ nid_type }: LikeNotice | CommentNotice) => nid_type === entryKinds.comment

type Sender = Pick<LikeNotice, 'from_username' | 'from_nickname' | 'from_photo'>

const openSender = ({ from_username, from_nickname }: Sender) => openUserHome(from_username, from_nickname)

const Face = ({ from_photo }: Sender) => (
  <NetworkImageView address={from_photo} imageType={QVImageType.head_circle_100} width={40} />
)

/** Opens the sender's home page, whatever the row itself opens. */
const SenderLink = ({ sender }: { sender: Sender }) => (
  <DebouncedTapArea data-small aria-label={`${sender.from_nickname}的主页`} onTap={() => openSender(sender)}>
    <Face {...sender} />
  </DebouncedTapArea>
)

interface DeedProps {
  who?: string
  /**
   * Callers begin it with a space, which sets it off from the name before it.
   */
  did: string
  /** Shows the whole text instead of three lines. */
  isWhole?: boolean
}

const Deed = ({ who, did, isWhole }: DeedProps) => (
  <Text size={14} lines={isWhole ? undefined : 3}>
    {who}
    <span className={styles.action}>{did}</span>
  </Text>
)

/**
 * Skips the write only for a `readflag` of exactly 1; a missing flag counts as unread.
 */
const markRead = ({ msgid, readflag }: LikeNotice | CommentNotice) =>
  readflag === 1 ? undefined : InteractionNoticeDao.markInteractionsRead(msgid)

/** Opens the entry that a notice is about. When a comment was liked, `title` holds the kind of its entry. */
function openSubject(notice: LikeNotice | CommentNotice) {
  const { nid = '', nid_type = '' } = notice
  markRead(notice)
  // The check with `in` lets TypeScript read `title` from the union. A like with the `nid_type` of
  // a comment and the title '1' opens its entry as kind '1'; an empty or missing title falls back
  // to `nid_type`.
  const kindOfEntry = isAboutComment(notice) && 'title' in notice && notice.title
  openEntry({ nid, nid_type: kindOfEntry || nid_type })
}

export function LikeNoticeItem({ notice }: { notice: LikeNotice }) {
  const { from_nickname, nid_type, title = '', tm, readflag } = notice
  const kind = nameOfKind(nid_type)
  // A work called 海边 gives "作品 海边". For a comment only the kind is shown, because its title is a
  // code, and without a known kind nothing follows 你的.
  const subject = kind && `${kind} ${isAboutComment(notice) ? '' : title}`
  return (
    <NoticeRow
      leading={<SenderLink sender={notice} />}
      title={<Deed who={from_nickname} did={` 点赞了 你的${subject}`} />}
      time={tm}
      readflag={readflag}
      onTap={() => openSubject(notice)}
    />
  )
}

export function MentionNoticeItem({ notice }: { notice: LikeNotice }) {
  const { from_nickname, nid_type, title = '', tm, readflag } = notice
  const kind = isAboutComment(notice) ? '' : nameOfKind(nid_type)
  return (
    <NoticeRow
      leading={<SenderLink sender={notice} />}
      title={<Deed who={from_nickname} did={` 在${kind} ${title} @了你`} isWhole={isPost(notice)} />}
      time={tm}
      readflag={readflag}
      onTap={() => openSubject(notice)}
    />
  )
}

/**
 * The face is no link of its own here, as the whole row already opens the sender. The follow
 * button takes the place of the unread dot, so no `readflag` is handed on.
 */
export function FollowNoticeItem({ notice }: { notice: LikeNotice }) {
  // `nid_type` holds the follow state in these notices; `FollowButton` expects it as `do_focus`.
  const { from_username, from_nickname, from_photo, nid_type: do_focus, tm } = notice
  const follower = { username: from_username, nickname: from_nickname, photo: from_photo, do_focus }
  return (
    <NoticeRow
      leading={<Face {...notice} />}
      title={<Deed who={from_nickname} did=" 关注了你" />}
      time={tm}
      trailing={<FollowButton look="small" user={follower} onTap={() => markRead(notice)} />}
      onTap={() => {
        markRead(notice)
        openSender(notice)
      }}
    />
  )
}

/**
 * The order matters: `tap` takes index 0 as the reply and any other as the details.
 */
const options = [{ title: '回复' }, { title: '查看详情' }]

/** A comment on something of the user's, or an answer to one. */
export function InteractionItem({ notice }: { notice: CommentNotice }) {
  // With `comment2` the notice is an answer: `comment2` is the new text and `comment1` the older
  // one, quoted below it. Without it, `comment1` is itself the new text.
  const { from_nickname, to_username, to_nickname, nid_type, comment1, comment2, tm, readflag } = notice
  const answered = to_username === AppGlobals.currentUser?.username ? '我' : to_nickname
  // Below a series there are only evaluations: the comment is on one of them.
  const kind = (nid_type !== entryKinds.series && nameOfKind(nid_type)) || '评论'
  // Marks before the sheet opens, so the notice counts as read even if neither choice is taken.
  const tap = () => {
    markRead(notice)
    ActionSheet.showOptions(options, (index) => (index === 0 ? replyToComment(notice) : openSubject(notice)))
  }
  return (
    <NoticeRow
      leading={<Face {...notice} />}
      title={<Deed who={from_nickname} did={comment2 ? ` 回复了${answered}的评论` : ` 评论了我的${kind}`} />}
      time={tm}
      readflag={readflag}
      onTap={tap}
    >
      <Text size={14} color={colors.text}>
        {comment2 || comment1}
      </Text>
      {comment2 && (
        <p className={styles.quote}>
          {answered}的评论：{comment1}
        </p>
      )}
    </NoticeRow>
  )
}
