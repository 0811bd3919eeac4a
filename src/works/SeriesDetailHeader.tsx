/*
 * Renders the top of a series page from the loaded record, the covers and the promotion in force.
 * `activityType` selects the banner over the cover, and the banner in turn moves the dots of the
 * carousel. The one button serves either booking or editing, depending on whether `onEdit` is
 * given.
 */
import { BookingSource } from '@/agreed/BookingSource'
import { firstOrderPercent, firstOrderShare } from '@/agreed/prices'
import type { SeriesPageRecord } from '@/models/series/SeriesPageRecord'
import type { UploadedImage } from '@/models/UploadedImage'
import { StyledButton } from '@/ui/controls/StyledButton'
import { Text } from '@/ui/Text'
import { bookingText } from './bookingText'
import { placeText } from './placeText'
import styles from './SeriesDetailHeader.module.css'
import { SeriesPictureCarousel } from './SeriesPictureCarousel'

/**
 * The `Record` type demands a text for each `BookingSource`, so a new source does not compile
 * without one. An empty text means no banner.
 */
const banners: Record<BookingSource, string> = {
  [BookingSource.none]: '',
  [BookingSource.usual]: '分享给好友预约，双方各得3%返现哟~',
  [BookingSource.directSale]: '通过摄影师直销链接预约，不参与邀请返现活动。',
  [BookingSource.friendsLink]: '通过好友分享链接预约，成交后可获得3%返现哟~',
  [BookingSource.firstOrder]: `${firstOrderPercent}%特惠：全场首单${firstOrderShare}，快来一场摄影之约吧！`,
}

interface SeriesDetailHeaderProps {
  series: SeriesPageRecord
  covers: UploadedImage[]
  activityType: BookingSource
  /**
   * `index` is the position in `covers`.
   */
  onCoverTap: (index: number) => void
  onBook: () => void
  /** Replaces the booking button for users who may edit the series. */
  onEdit?: () => void
}

/** The head of a series: cover, place, title, ratings, and the button with the price. */
export function SeriesDetailHeader(props: SeriesDetailHeaderProps) {
  const { series, covers, activityType, onCoverTap, onBook, onEdit } = props
  const banner = banners[activityType]
  // `banner` is tested twice, for the paragraph and for the raised dots, so both come and go
  // together. The figures use `||`, which turns an empty string into 0 as well. The label and the
  // handler of the button both depend on `onEdit` and must change together, or the button would do
  // something other than it says.
  return (
    <header className={styles.header}>
      <div className={styles.cover}>
        <SeriesPictureCarousel
          pictures={covers}
          of="cover"
          onTap={onCoverTap}
          dotsClassName={banner && styles.highDots}
        />
        {banner && <p className={styles.banner}>{banner}</p>}
      </div>
      <Text size={12}>{placeText(series.limit)}</Text>
      <h1 className={styles.title}>{series.title}</h1>
      <dl className={styles.figures}>
        <Figure label="综合评分" value={series.grade || '0'} />
        <Figure label="好评率" value={`${series.rate || '0'}%`} />
        <Figure label="月付款" value={series.monthly || '0'} />
      </dl>
      <StyledButton width={190} height={26} onTap={onEdit ?? onBook}>
        {onEdit ? '编辑摄影服务详情' : bookingText(series.packages)}
      </StyledButton>
    </header>
  )
}

/**
 * A `div` around each pair of `dt` and `dd` is allowed inside `dl`, and lets the stylesheet treat
 * the pair as one block.
 */
function Figure({ label, value }: { label: string; value: string }) {
  return (
    <div>
      <dt>{label}</dt>
      <dd>{value}</dd>
    </div>
  )
}
