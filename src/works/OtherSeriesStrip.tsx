/*
 * Lists series as cards with a picture, a price and three figures, and reports the id of a tapped
 * one to its owner. The strip holds no state; `scroller` is just passed to the `WhenNear` around
 * each picture.
 */
import type { RefObject } from 'react'
import { moneyText } from '@/core/moneyText'
import type { SeriesSummary } from '@/models/series/SeriesSummary'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { NetworkImageView } from '@/ui/visual/NetworkImageView'
import { WhenNear } from '@/ui/visual/WhenNear'
import styles from './OtherSeriesStrip.module.css'

interface OtherSeriesStripProps {
  series: SeriesSummary[]
  /** The scrolling element of the page. */
  scroller: RefObject<HTMLElement | null>
  /**
   * Without it the cards are disabled. The id may be undefined, as a summary need not have one.
   */
  onTap?: (spu_id: string | undefined) => void
}

/** Other series of the same photographer. */
export function OtherSeriesStrip({ series, scroller, onTap }: OtherSeriesStripProps) {
  // `||` rather than `??` for grade and rate, so an empty string also shows as 0: a rate of ''
  // reads 0%. `spu_id` is the key, so it should differ between the series of one strip.
  return (
    <div className={styles.strip}>
      {series.map(({ spu_id, title, imgs, min_price, grade, rate, monthly }) => (
        <DebouncedTapArea key={spu_id} className={styles.card} disabled={!onTap} onTap={() => onTap?.(spu_id)}>
          <WhenNear scroller={scroller} className={styles.picture}>
            <NetworkImageView address={imgs?.[0]?.img_url} width={287} height={186} />
          </WhenNear>
          <span className={styles.offer}>
            <span className={styles.title}>{title}</span>
            <span>
              <small>¥</small>
              {moneyText(min_price)}
            </span>
          </span>
          <span className={styles.figures}>
            <span>综合评分 {grade || '0'}</span>
            <span>好评率 {rate || '0'}%</span>
            <span>月付款 {monthly}</span>
          </span>
        </DebouncedTapArea>
      ))}
    </div>
  )
}
