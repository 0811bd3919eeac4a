import type { RefObject } from 'react'
import { CameristCategoryRankCard } from '@/home/CameristCategoryRankCard'
import { openGallery } from '@/media/browser/openGallery'
import { StoryItem } from '@/models/entries/StoryItem'
import type { WorksItem } from '@/models/entries/WorksItem'
import { categoryName } from '@/models/series/categoryName'
import { MentionLinks } from '@/people/MentionLinks'
import { ShareRebateCard } from '@/share/ShareRebateBanner'
import { isOwnEntry } from '@/works/entryMenu'
import { DetailPicture } from './DetailPicture'
import { EntryTexts } from './EntryTexts'
import { PlaceLine } from './PlaceLine'
import styles from './WorkStoryDetailBody.module.css'

interface WorkStoryDetailBodyProps {
  entry: WorksItem | StoryItem
  scroller: RefObject<HTMLElement | null>
  /** Recommends the work to a friend, for a reward if that friend books. */
  onShareRebate: () => void
}

/** A work or a story in full: pictures, text, place and mentioned friends, then a card to recommend it or to open its photographer. */
export function WorkStoryDetailBody({ entry, scroller, onShareRebate }: WorkStoryDetailBodyProps) {
  const { imgs = [] } = entry
  const isStory = entry instanceof StoryItem
  return (
    <article>
      <div className={styles.pictures}>
        {imgs.map((picture, index) => (
          <DetailPicture
            key={picture.img_url}
            picture={picture}
            place={index}
            scroller={scroller}
            onTap={() => openGallery(imgs, index)}
          />
        ))}
      </div>
      <EntryTexts entry={entry}>
        <PlaceLine place={entry.place} />
        <MentionLinks entry={entry} />
      </EntryTexts>
      {isStory ? (
        <div className={styles.photographer}>
          <CameristCategoryRankCard story={entry} category={entry.spu_category && categoryName(entry.spu_category)} />
        </div>
      ) : (
        // The reward needs a series: without one, a booking cannot be traced back to this work.
        entry.relate_id && !isOwnEntry(entry) && <ShareRebateCard onTap={onShareRebate} />
      )}
    </article>
  )
}
