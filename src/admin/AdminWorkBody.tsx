import { type RefObject, useState } from 'react'
import { DetailPicture } from '@/article/detail/DetailPicture'
import { PlaceLine } from '@/article/detail/PlaceLine'
import { requireLogin } from '@/auth/requireLogin'
import { DateFormat, formatChineseDate } from '@/core/DateUtil'
import { openCircle } from '@/home/circles/openCircle'
import { openGallery } from '@/media/browser/openGallery'
import { StoryItem } from '@/models/entries/StoryItem'
import type { WorksItem } from '@/models/entries/WorksItem'
import type { ImageItem } from '@/models/ImageItem'
import { colors } from '@/ui/colors'
import { TappableSpanText } from '@/ui/rows/TappableSpanText'
import { Text } from '@/ui/Text'
import { openUserHome } from '@/user/openUserHome'
import { EntryTags } from '@/works/FeedItemCard'
import styles from './AdminWorkBody.module.css'
import { PictureToDelete } from './PictureToDelete'

interface AdminWorkBodyProps {
  entry: WorksItem | StoryItem
  scroller: RefObject<HTMLElement | null>
  /** Offers to delete single pictures. Ends with the deletion of this one. */
  onDelete?: (picture: ImageItem, onDone: () => void) => void
  /** The last one has gone. */
  onEmpty?: () => void
}

/** A work or a story as staff see it: all that was published with it, and nothing to like or to book. */
export function AdminWorkBody({ entry, scroller, onDelete, onEmpty }: AdminWorkBodyProps) {
  const [pictures, setPictures] = useState(entry.imgs ?? [])
  const { title, place, circles, mentionIds, mentionNames } = entry
  const isStory = entry instanceof StoryItem
  const date = formatChineseDate(isStory ? entry.create_datetime : entry.make_tm, DateFormat.ZH_YEAR_MONTH_DAY)
  const remove = (picture: ImageItem) => {
    const left = pictures.filter((other) => other !== picture)
    setPictures(left)
    if (left.length === 0) onEmpty?.()
  }
  return (
    <article>
      {pictures.map((picture, index) => (
        <PictureToDelete key={picture.img_url} onDelete={onDelete && (() => onDelete(picture, () => remove(picture)))}>
          <DetailPicture
            picture={picture}
            place={index}
            scroller={scroller}
            onTap={() => openGallery(pictures, index)}
          />
        </PictureToDelete>
      ))}
      <div className={styles.texts}>
        {title && (
          <Text size={18} color={colors.dark} weight="medium">
            {title}
          </Text>
        )}
        {date && (
          <Text size={12} color={colors.faint}>
            {date}
          </Text>
        )}
        <Text size={15} lineHeight={1.7}>
          {isStory ? entry.content : entry.text}
        </Text>
        <PlaceLine place={place} />
        {mentionIds.length > 0 && (
          <div className={styles.friends}>
            <TappableSpanText
              items={mentionNames}
              prefix="@"
              gap
              color={colors.main}
              onTap={(name, index) => requireLogin(() => openUserHome(mentionIds[index], name))}
            />
          </div>
        )}
        <EntryTags tags={circles} onTap={(tag) => requireLogin(() => openCircle(tag))} />
      </div>
    </article>
  )
}
