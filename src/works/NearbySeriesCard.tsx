/*
 * Shows a series with its photographer, first picture and offer, and leaves navigation to the
 * callbacks of the list around it. `opensAnywhere` decides where `onOpen` is attached: to the
 * whole card, or to the picture alone. The booking button calls `onOpen` in both cases, so booking
 * begins on the page of the series.
 */
import { useId } from 'react'
import { formatTimeAgo } from '@/core/DateUtil'
import { AppGlobals } from '@/models/AppGlobals'
import { feedImageSize } from '@/models/ImageItem'
import type { SeriesFeedItem } from '@/models/series/SeriesFeedItem'
import { PillButton } from '@/ui/controls/PillButton'
import { InfoListTile } from '@/ui/rows/RowTile'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { TappableBox } from '@/ui/visual/TappableBox'
import styles from './NearbySeriesCard.module.css'
import { SeriesOffer } from './SeriesOffer'

/** In px of the design. */
const pictureWidth = 355

interface NearbySeriesCardProps {
  series: SeriesFeedItem
  onAvatarTap: () => void
  onOpen: () => void
  /** A tap beside the picture opens it, too. */
  opensAnywhere?: boolean
}

/** The card of a series in the lists of nearby series and of search results. */
export function NearbySeriesCard({ series, onAvatarTap, onOpen, opensAnywhere }: NearbySeriesCardProps) {
  const titleId = useId()
  const { nickname = '', photo, title, imgs } = series
  // Compares the photographer's name with that of the current user; a match hides the booking
  // button.
  const isOwn = series.camerist_id === AppGlobals.currentUser?.username
  // Only the first picture is shown. A missing or empty list leaves `image` undefined, and
  // `picture` with it, so neither a picture nor its tap area is rendered.
  const [image] = imgs ?? []
  const picture = image && (
    <NetworkImageView
      address={image.img_url}
      imageType={QVImageType.nomal}
      borderRadius={10}
      {...feedImageSize(image, pictureWidth)}
    />
  )
  // The picture gets a tap area of its own only if the card has none, so one tap does not have two
  // handlers that open the series.
  return (
    <article className={styles.card}>
      <TappableBox labelId={titleId} onTap={opensAnywhere ? onOpen : undefined}>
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
              <PillButton outlined width={56} height={24} size={11} onTap={onOpen}>
                预约
              </PillButton>
            )
          }
        />
        {opensAnywhere || !picture ? (
          picture
        ) : (
          <DebouncedTapArea className={styles.picture} aria-label={title} onTap={onOpen}>
            {picture}
          </DebouncedTapArea>
        )}
        <SeriesOffer series={series} titleId={titleId} />
      </TappableBox>
    </article>
  )
}

/**
 * Rounds up, so the stated distance is never too short: 4.2 becomes 5, and 5 stays 5. The test is
 * for `undefined`, not for a falsy value, so a radius of 0 still gives a text. The leading spaces
 * part it from the time in front.
 */
const distanceText = (kilometres: number | undefined) =>
  kilometres === undefined ? '' : `  距离${Math.ceil(kilometres)}公里内`
