import { formatTimeAgo } from '@/core/DateUtil'
import { AppGlobals } from '@/models/AppGlobals'
import { feedImageSize } from '@/models/ImageItem'
import type { SeriesFeedItem } from '@/models/series/SeriesFeedItem'
import { colors } from '@/ui/colors'
import { PillButton } from '@/ui/controls/PillButton'
import { StarRatingPainter } from '@/ui/controls/StarRatingRow'
import { InfoListTile } from '@/ui/rows/RowTile'
import { Text } from '@/ui/Text'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView, QVImageType } from '@/ui/visual/NetworkImageView'
import styles from './NearbySeriesCard.module.css'
import { priceText } from './priceText'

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
  const { nickname = '', photo, title, imgs, grade = '0', monthly = '', story_cnt = 0, category, rank_num } = series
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
      <div className={styles.offer}>
        <div>
          <Text size={15} color={colors.dark} weight="medium" lines={1}>
            {title}
          </Text>
          <Text size={15} color={colors.main} weight="medium">
            {priceText(series)}
          </Text>
        </div>
        <div className={styles.grade}>
          <StarRatingPainter count={Math.floor(Number(grade)) || 0} />
          <Text size={11}>{grade}</Text>
        </div>
      </div>
      <p className={styles.facts}>
        <span>月付款 {monthly}</span>
        <span>总评价{story_cnt}条</span>
        <span>{category}</span>
        <span>{rank_num ? `第${rank_num}名` : '暂无排名'}</span>
      </p>
    </article>
  )
}

const distanceText = (kilometres: number | undefined) =>
  kilometres === undefined ? '' : `  距离${Math.ceil(kilometres)}公里内`
