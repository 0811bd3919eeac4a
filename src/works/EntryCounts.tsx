import type { FeedEntry } from '@/models/entries/FeedEntry'
import { AppImages } from '@/ui/AppImages'
import { IconCountLabel } from '@/ui/rows/IconCountLabel'
import { LikeIcon } from '@/ui/visual/LikeIcon'
import styles from './EntryCounts.module.css'
import { toggleLike } from './toggleLike'
import { useCounts } from './useCounts'

interface EntryCountsProps {
  entry: FeedEntry
  /** Without it there is no count of comments. */
  onCommentTap?: () => void
  /** Without it the count of shares takes no taps. */
  onShareTap?: () => void
}

/** The numbers of likes, comments and shares of an entry, each of them a button. */
export function EntryCounts({ entry, onCommentTap, onShareTap }: EntryCountsProps) {
  useCounts(entry)
  const { do_thumb_up, liked_cnt, commented_cnt, shared_cnt } = entry
  return (
    <div className={styles.counts}>
      <LikeIcon liked={do_thumb_up === '1'} count={liked_cnt} onTap={() => toggleLike(entry)} />
      {onCommentTap && (
        <IconCountLabel icon={AppImages.comment} label="评论" count={commented_cnt} onTap={onCommentTap} />
      )}
      <IconCountLabel icon={AppImages.share} label="分享" count={shared_cnt} onTap={onShareTap} />
    </div>
  )
}
