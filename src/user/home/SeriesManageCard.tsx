/*
 * Draws a series with its picture and offer, and below it the buttons for managing it. The card
 * itself only reports taps: each button calls a function from the manage prop, and the parent does
 * the work. Without that prop the buttons are left out, so the same card also serves visitors.
 * What the buttons offer depends on whether the series is on sale.
 */
import { RefusedUpload } from '@/media/upload/TransferStatusView'
import { feedImageSize } from '@/models/ImageItem'
import type { SeriesSummary } from '@/models/series/SeriesSummary'
import { colors } from '@/ui/colors'
import { StyledButton } from '@/ui/controls/StyledButton'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import { SeriesOffer } from '@/works/SeriesOffer'
import styles from './SeriesManageCard.module.css'

interface SeriesManageCardProps {
  series: SeriesSummary
  onTap: () => void
  /** For its photographer. */
  manage?: { edit: () => void; directSale: () => void; putOnSale: (isWanted: boolean) => void }
}

/**
 * The width handed to feedImageSize, which turns it and the picture's data into the size props of
 * the image.
 */
const pictureWidth = 355
/**
 * Shared by all the buttons of the row, so that they keep one size in both states.
 */
const look = { width: 72, height: 28, size: 12 }

/** A series in the list of its photographer, who can manage it here. */
export function SeriesManageCard({ series, onTap, manage }: SeriesManageCardProps) {
  // A series without pictures has no image here, but its offer and buttons are still shown.
  const picture = series.imgs?.[0]
  return (
    <article className={styles.card}>
      <DebouncedTapArea className={styles.series} aria-label={series.title} onTap={onTap}>
        {picture && (
          <NetworkImageView
            address={picture.img_url}
            imageType={QVImageType.nomal}
            borderRadius={10}
            {...feedImageSize(picture, pictureWidth)}
          />
        )}
        <SeriesOffer series={series} storiesLabel="总评价 " />
      </DebouncedTapArea>
      <RefusedUpload taskType="editSeries" subject={series.spu_id} />
      {manage && (
        <div className={styles.actions}>
          {series.isOnSale ? (
            <>
              <StyledButton {...look} outlined onTap={manage.edit}>
                编辑
              </StyledButton>
              <StyledButton {...look} outlined color={colors.faint} onTap={() => manage.putOnSale(false)}>
                下架
              </StyledButton>
              <StyledButton {...look} color={colors.orange} onTap={manage.directSale}>
                免佣直销
              </StyledButton>
            </>
          ) : (
            <StyledButton {...look} outlined onTap={() => manage.putOnSale(true)}>
              上架
            </StyledButton>
          )}
        </div>
      )}
    </article>
  )
}
