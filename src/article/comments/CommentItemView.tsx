/*
 * Renders a single comment and, in a list of top-level comments, a preview of its replies by
 * rendering itself once more for the first reply. The row keeps no copy of the comment: it reads
 * the record it is given and draws again when a like event names that same record. Taps go up
 * through callbacks, except those on the author, the addressee and the like icon, which are
 * handled here.
 */
import { useId } from 'react'
import { formatRelativeTime } from '@/core/DateUtil'
import { useEvent } from '@/core/useEvent'
import { useRedraw } from '@/core/useRedraw'
import type { CommentItem } from '@/models/entries/CommentItem'
import type { FeedEntry } from '@/models/entries/FeedEntry'
import { showUserHome } from '@/people/openUserHome'
import { colors } from '@/ui/colors'
import { Text } from '@/ui/Text'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { LikeIcon } from '@/ui/visual/LikeIcon'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { TappableBox } from '@/ui/visual/TappableBox'
import { LikeChangedEvent, toggleLike } from '@/works/toggleLike'
import styles from './CommentItemView.module.css'

interface CommentItemViewProps {
  entry: FeedEntry
  comment: CommentItem
  /** A tap on the comment, or on the reply shown with it. */
  onTap: (comment: CommentItem) => void
  /** Opens the other replies. Only in a list of top-level comments, which shows the first reply of each. */
  onOpenReplies?: () => void
  hasDivider?: boolean
}

/** One comment, with author, time, likes and text. */
export function CommentItemView({ entry, comment, onTap, onOpenReplies, hasDivider = false }: CommentItemViewProps) {
  // The view can be nested in itself, so the id that ties the box to its text must differ for each
  // instance.
  const textId = useId()
  const redraw = useRedraw()
  // Compares by identity: an equal copy of the comment would not redraw this row.
  useEvent(LikeChangedEvent, ({ item }) => item === comment && redraw())
  const { from_user, nickname, photo, tm, do_thumb_up, like_cnt, sub_floor: replies = [] } = comment
  const [firstReply] = replies
  // The nested view gets no onOpenReplies, so the nesting ends after one level. With 4 replies,
  // the first is shown and the button below it counts the other 3.
  return (
    <div className={styles.comment} data-divider={hasDivider || undefined}>
      <TappableBox labelId={textId} className={styles.parts} onTap={() => onTap(comment)}>
        <DebouncedTapArea data-small aria-label={nickname} onTap={() => showUserHome(from_user, nickname)}>
          <NetworkImageView address={photo} imageType={QVImageType.head_circle} width={30} />
        </DebouncedTapArea>
        <div className={styles.author}>
          <Text size={13} color={colors.secondary} lines={1}>
            {nickname}
          </Text>
          <Text size={10} color={colors.faint}>
            {formatRelativeTime(tm)}
          </Text>
        </div>
        <div className={styles.like}>
          <LikeIcon liked={do_thumb_up === '1'} count={String(like_cnt)} onTap={() => toggleLike(comment, entry)} />
        </div>
        <p id={textId} className={styles.text}>
          {replies.length === 0 && <Addressee comment={comment} />}
          {comment.comment}
        </p>
      </TappableBox>
      {onOpenReplies && firstReply && (
        <div className={styles.replies}>
          <CommentItemView entry={entry} comment={firstReply} onTap={onTap} />
          {replies.length > 1 && (
            <DebouncedTapArea data-small className={styles.others} onTap={onOpenReplies}>
              {replies.length - 1}条回复＞
            </DebouncedTapArea>
          )}
        </div>
      )}
    </div>
  )
}

/**
 * JSX drops whitespace at line breaks, so the spaces around the name are written out.
 */
const Addressee = ({ comment: { to_user, to_user_nickname } }: { comment: CommentItem }) => (
  <>
    回复{' '}
    <DebouncedTapArea className={styles.addressee} onTap={() => showUserHome(to_user, to_user_nickname)}>
      @{to_user_nickname}
    </DebouncedTapArea>
    :{' '}
  </>
)
