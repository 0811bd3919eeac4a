import type { RefObject } from 'react'
import { requireLogin } from '@/auth/requireLogin'
import { DateFormat, formatChineseDate } from '@/core/DateUtil'
import { CameristCategoryRankCard } from '@/home/CameristCategoryRankCard'
import { openGallery } from '@/media/browser/openGallery'
import { StoryItem } from '@/models/entries/StoryItem'
import type { WorksItem } from '@/models/entries/WorksItem'
import { categoryName } from '@/models/series/categoryName'
import { ShareRebateCard } from '@/share/ShareRebateBanner'
import { colors } from '@/ui/colors'
import { TappableSpanText } from '@/ui/rows/TappableSpanText'
import { Text } from '@/ui/Text'
import { openUserHome } from '@/user/openUserHome'
import { isOwnEntry } from '@/works/entryMenu'
import { DetailPicture } from './DetailPicture'
import { PlaceLine } from './PlaceLine'
import styles from './WorkStoryDetailBody.module.css'

interface WorkStoryDetailBodyProps {
  entry: WorksItem | StoryItem
  scroller: RefObject<HTMLElement | null>
  /** To a friend who will book. */
  onShareRebate: () => void
}

/** A work or a story in full: pictures, text, place, the friends in it, and where it leads to. */
export function WorkStoryDetailBody({ entry, scroller, onShareRebate }: WorkStoryDetailBodyProps) {
  const { imgs = [], title, place, mentionIds, mentionNames } = entry
  const isStory = entry instanceof StoryItem
  const text = isStory ? entry.content : entry.text
  const date = formatChineseDate(isStory ? entry.create_datetime : entry.make_tm, DateFormat.ZH_YEAR_MONTH_DAY)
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
      <div className={styles.texts}>
        {title && <h2 className={styles.title}>{title}</h2>}
        {date && (
          <Text size={12} color={colors.faint}>
            {date}
          </Text>
        )}
        {text && (
          <Text size={15} lineHeight={1.7}>
            {text}
          </Text>
        )}
        <PlaceLine place={place} />
        {mentionIds.length > 0 && (
          <TappableSpanText
            items={mentionNames}
            prefix="@"
            gap
            color={colors.main}
            onTap={(name, index) => requireLogin(() => openUserHome(mentionIds[index], name))}
          />
        )}
      </div>
      {isStory ? (
        <div className={styles.photographer}>
          <CameristCategoryRankCard story={entry} category={entry.spu_category && categoryName(entry.spu_category)} />
        </div>
      ) : (
        !isOwnEntry(entry) && <ShareRebateCard onTap={onShareRebate} />
      )}
    </article>
  )
}
