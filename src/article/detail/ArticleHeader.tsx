/*
 * Lays out the top of an article and finds out whether its opening text fits. The text is rendered
 * whole and then measured; if it is taller than its box, `onCut` tells the parent, which can show
 * it elsewhere.
 */
import { type Ref, useLayoutEffect, useRef } from 'react'
import { DateFormat, formatChineseDate } from '@/core/DateUtil'
import type { ArticleItem } from '@/models/entries/ArticleItem'
import { ImageItem } from '@/models/ImageItem'
import { colors } from '@/ui/colors'
import { Text } from '@/ui/Text'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import styles from './ArticleHeader.module.css'
import { type EntryPicture, PhonePicture } from './DetailPicture'
import { PlaceLine } from './PlaceLine'

interface ArticleHeaderProps {
  article: ArticleItem
  cover: EntryPicture | undefined
  /** The first words of the body. */
  opening: string | undefined
  /** Called if the header has no room for all of them. */
  onCut: () => void
  /** Gets the picture. */
  ref: Ref<HTMLDivElement>
}

/** The first screen of an article: picture, title, day, first words and place. */
export function ArticleHeader({ article, cover, opening, onCut, ref }: ArticleHeaderProps) {
  const { title, upload_tm, place_name } = article
  const words = useRef<HTMLParagraphElement>(null)
  // Has no dependency list, so it measures after every render, before the browser paints. `onCut`
  // can therefore be called many times and has to bear that. Nothing is reported when the text
  // fits.
  useLayoutEffect(() => {
    // The 1 allows for rounded heights: 101 in a box of 100 still fits, 102 is cut. Without an
    // opening there is no paragraph and nothing to measure.
    if (words.current && words.current.scrollHeight > words.current.clientHeight + 1) onCut()
  })
  // `data-plain` is an empty attribute without a cover, and absent with one. The box for the cover
  // is rendered either way, so `ref` always gets an element.
  return (
    <header className={styles.header} data-plain={cover ? undefined : ''}>
      <div ref={ref} className={styles.cover}>
        {cover instanceof ImageItem && (
          <NetworkImageView address={cover.img_url} imageType={QVImageType.nomal} width={375} height={400} />
        )}
        {cover && !(cover instanceof ImageItem) && <PhonePicture picture={cover} />}
      </div>
      <div className={styles.texts}>
        <h1 className={styles.title}>{title}</h1>
        <Text size={12} color={colors.faint}>
          {formatChineseDate(upload_tm, DateFormat.ZH_YEAR_MONTH_DAY)}
        </Text>
        {opening && (
          <p ref={words} className={styles.opening}>
            {opening}
          </p>
        )}
        <PlaceLine place={place_name} />
      </div>
    </header>
  )
}
