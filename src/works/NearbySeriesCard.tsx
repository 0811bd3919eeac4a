import { formatTimeAgo } from '@/core/DateUtil'
import { AppGlobals } from '@/models/AppGlobals'
import { feedImageSize } from '@/models/ImageItem'
import type { SeriesFeedItem } from '@/models/series/SeriesFeedItem'
import { PillButton } from '@/ui/controls/PillButton'
import { InfoListTile } from '@/ui/rows/RowTile'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import styles from './NearbySeriesCard.module.css'
import { SeriesOffer } from './SeriesOffer'

/** In px of the design. */
const pictureWidth = 355

interface NearbySeriesCardProps {
  series: SeriesFeedItem
  onAvatarTap: () => void
  onBook: () => void
  onPictureTap: () => void
}

/** A series nearby or found, under its photographer. */
export function NearbySeriesCard({ series, onAvatarTap, onBook, onPictureTap }: NearbySeriesCardProps) {
  const { nickname = '', photo, title, imgs } = series
  const picture = imgs?.[0]
  const isOwn = series.camerist_id === AppGlobals.currentUser?.username
  return (
    <article className={styles.card}>
      <InfoListTile
        className={styles.photographer}
        leading={
          <DebouncedTapArea data-small aria-label={nickname} onTap={onAvatarTap}>
            <NetworkImageView address={photo} imageType={QVImageType.head_circle} width={36} />
          </DebouncedTapArea>
        }
        title={nickname}
        subtitle={formatTimeAgo(series.make_tm) + distanceText(series.spu_radius)}
        trailing={
          !isOwn && (
            <PillButton outlined width={56} height={24} size={11} onTap={onBook}>
              预约
            </PillButton>
          )
        }
      />
      {picture && (
        <DebouncedTapArea className={styles.picture} aria-label={title} onTap={onPictureTap}>
          <NetworkImageView
            address={picture.img_url}
            imageType={QVImageType.nomal}
            borderRadius={10}
            {...feedImageSize(picture, pictureWidth)}
          />
        </DebouncedTapArea>
      )}
      <SeriesOffer series={series} />
    </article>
  )
}

const distanceText = (kilometres: number | undefined) =>
  kilometres === undefined ? '' : `  距离${Math.ceil(kilometres)}公里内`
