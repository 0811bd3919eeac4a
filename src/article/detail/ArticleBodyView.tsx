import type { RefObject } from 'react'
import { openGallery } from '@/media/browser/openGallery'
import type { ArticleItem } from '@/models/entries/ArticleItem'
import { MentionLinks } from '@/people/MentionLinks'
import { showUserHome } from '@/people/openUserHome'
import { colors } from '@/ui/colors'
import { TappableSpanText } from '@/ui/rows/TappableSpanText'
import { showCircle } from '@/works/openCircle'
import styles from './ArticleBodyView.module.css'
import type { ArticleParts } from './articleParts'
import { DetailPicture } from './DetailPicture'

interface ArticleBodyViewProps {
  article: ArticleItem
  content: ArticleParts
  /** Whether to show the opening text here: the header had no room for all of it. */
  hasOpening: boolean
  scroller: RefObject<HTMLElement | null>
}

/** The blocks of an article, then the friends and the topics in it. */
export function ArticleBodyView({ article, content, hasOpening, scroller }: ArticleBodyViewProps) {
  const { opening, parts, pictures } = content
  const { mentionIds, circles } = article
  return (
    <div className={styles.body}>
      {hasOpening && <p className={styles.text}>{opening}</p>}
      {parts.map((part, index) => {
        if ('subtitle' in part) {
          return (
            // biome-ignore lint/suspicious/noArrayIndexKey: a published article does not change
            <h2 key={index} className={styles.subtitle}>
              {part.subtitle}
            </h2>
          )
        }
        if ('text' in part) {
          return (
            // biome-ignore lint/suspicious/noArrayIndexKey: as above
            <p key={index} className={styles.text}>
              {part.text}
            </p>
          )
        }
        return (
          <DetailPicture
            // biome-ignore lint/suspicious/noArrayIndexKey: as above
            key={index}
            {...part}
            scroller={scroller}
            onTap={() => openGallery(pictures, part.place)}
          />
        )
      })}
      {(mentionIds.length > 0 || circles.length > 0) && (
        <div className={styles.links}>
          <MentionLinks entry={article} open={showUserHome} />
          {circles.length > 0 && (
            <TappableSpanText items={circles} prefix="#" gap color={colors.main} onTap={showCircle} />
          )}
        </div>
      )}
    </div>
  )
}
