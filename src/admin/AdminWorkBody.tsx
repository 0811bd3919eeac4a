import { type RefObject, useState } from 'react'
import { DetailPicture } from '@/article/detail/DetailPicture'
import { EntryTexts } from '@/article/detail/EntryTexts'
import { PlaceLine } from '@/article/detail/PlaceLine'
import { openGallery } from '@/media/browser/openGallery'
import type { StoryItem } from '@/models/entries/StoryItem'
import type { WorksItem } from '@/models/entries/WorksItem'
import type { ImageItem } from '@/models/ImageItem'
import { MentionLinks } from '@/people/MentionLinks'
import { EntryTags } from '@/works/FeedItemCard'
import styles from './AdminWorkBody.module.css'
import { PictureToDelete } from './PictureToDelete'

interface AdminWorkBodyProps {
  entry: WorksItem | StoryItem
  scroller: RefObject<HTMLElement | null>
  /** Lets staff delete single pictures. It has to call `onDone` when the picture is deleted. */
  onDelete?: (picture: ImageItem, onDone: () => void) => void
  /** Called when the last picture was deleted. */
  onEmpty?: () => void
}

/** A work or a story as staff see it: all that was published with it, and nothing to like or to book. */
export function AdminWorkBody({ entry, scroller, onDelete, onEmpty }: AdminWorkBodyProps) {
  const [pictures, setPictures] = useState(entry.imgs ?? [])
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
      <EntryTexts entry={entry}>
        <div className={styles.place}>
          <PlaceLine place={entry.place} />
        </div>
        {entry.mentionIds.length > 0 && (
          <div className={styles.card}>
            <MentionLinks entry={entry} />
            <EntryTags tags={entry.circles} />
          </div>
        )}
      </EntryTexts>
    </article>
  )
}
