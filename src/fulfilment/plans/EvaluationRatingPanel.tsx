/*
 * Draws one evaluation with its author, text, time and stars. The first one also has a title and
 * photos, while a reply leaves these out and puts its time below the text.
 */
import { DateFormat, formatChineseDate } from '@/core/DateUtil'
import type { UploadedImage } from '@/models/UploadedImage'
import { StarRatingRow } from '@/ui/controls/StarRatingRow'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import styles from './EvaluationRatingPanel.module.css'

interface EvaluationRatingPanelProps {
  /**
   * Every field is optional and described by shape alone, so different kinds of evaluation can be
   * passed without conversion.
   */
  evaluation: {
    nickname?: string
    photo?: string
    title?: string
    create_datetime?: string
    content?: string
    /** The overall rating. */
    global_stars?: string
    /**
     * The address of a picture is its React key, so no address should occur twice in one
     * evaluation.
     */
    imgs?: readonly UploadedImage[]
  }
  /** The second evaluation, below the first: only text and stars. */
  isReply?: boolean
  /**
   * Receives the position in `imgs`. Without a handler the photos are shown but disabled.
   */
  onPhotoTap?: (index: number) => void
}

/** One side's evaluation of an order. */
export function EvaluationRatingPanel({ evaluation, isReply = false, onPhotoTap }: EvaluationRatingPanelProps) {
  const { nickname, photo, title, create_datetime, content, global_stars, imgs = [] } = evaluation
  const time = formatChineseDate(create_datetime, DateFormat.YEAR_MONTH_DAY_HOUR_MINUTE)
  // `Number('')` would be 0 and show a rating nobody gave. A missing or empty rating therefore
  // becomes NaN, which fails `stars >= 0` and hides the footer. "0" does show it, and "7" is
  // printed as 7 but fills only five stars.
  const stars = Number(global_stars || Number.NaN)
  return (
    <article className={styles.panel} data-reply={isReply || undefined}>
      <header className={styles.author}>
        <NetworkImageView address={photo} imageType={QVImageType.head_circle_100} width={35} />
        {nickname}
      </header>
      {!isReply && (
        <div className={styles.head}>
          <h2>{title}</h2>
          <time>{time}</time>
        </div>
      )}
      <p className={styles.content}>{content}</p>
      {!isReply && imgs.length > 0 && (
        <div className={styles.photos}>
          {imgs.map((image, index) => (
            <DebouncedTapArea
              key={image.img_url}
              aria-label={`第${index + 1}张照片`}
              disabled={!onPhotoTap}
              onTap={() => onPhotoTap?.(index)}
            >
              <NetworkImageView address={image.img_url} {...image.fitToScreenWidth(375)} borderRadius={6} />
            </DebouncedTapArea>
          ))}
        </div>
      )}
      {isReply && <time className={styles.late}>{time}</time>}
      {stars >= 0 && (
        <footer className={styles.rating}>
          综合服务（{global_stars}）
          <StarRatingRow value={Math.min(5, stars)} />
        </footer>
      )}
    </article>
  )
}
