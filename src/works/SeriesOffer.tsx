/*
 * Renders the text block of a series card: title and price on one side, stars and grade on the
 * other, and a line of facts below. It only formats what the given series holds, with the price
 * text built by `priceText`. Missing fields get neutral fallbacks, so a partly filled series still
 * renders.
 */
import type { SeriesSummary } from '@/models/series/SeriesSummary'
import { colors } from '@/ui/colors'
import { StarRatingPainter } from '@/ui/controls/StarRatingRow'
import { Text } from '@/ui/Text'
import { priceText } from './priceText'
import styles from './SeriesOffer.module.css'

type Offer = Pick<
  SeriesSummary,
  'title' | 'grade' | 'monthly' | 'story_cnt' | 'category' | 'rank_num' | 'min_price' | 'max_price'
>

interface SeriesOfferProps {
  series: Offer
  /** The id of the title, for `aria-labelledby`. */
  titleId?: string
  storiesLabel?: string
}

/** The texts of a series on its card, below the picture. */
export function SeriesOffer({ series, titleId, storiesLabel = '总评价' }: SeriesOfferProps) {
  // The defaults replace undefined, not null. A grade of '4.7' paints four stars beside the text
  // 4.7, and a grade that is not a number paints none. A `rank_num` of 0 counts as unranked, like
  // a missing one.
  const { title, grade = '0', monthly = '', story_cnt = 0, category, rank_num } = series
  return (
    <>
      <div className={styles.offer}>
        <div>
          <div id={titleId}>
            <Text size={15} color={colors.dark} weight="medium" lines={1}>
              {title}
            </Text>
          </div>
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
        <span>
          {storiesLabel}
          {story_cnt}条
        </span>
        <span>{category}</span>
        <span>{rank_num ? `第${rank_num}名` : '暂无排名'}</span>
      </p>
    </>
  )
}
