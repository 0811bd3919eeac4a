/*
 * Draws the row of actions for a series and passes each tap to its own callback, without any state
 * or check of its own. The icons have an empty `alt`, so the `aria-label` of the surrounding tap
 * area is what names each button.
 */
import { AppImages } from '@/ui/AppImages'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './SeriesDetailActionBar.module.css'

interface SeriesDetailActionBarProps {
  onHome: () => void
  onChat: () => void
  onShare: () => void
  onWish: () => void
  onBook: () => void
}

/** The bar below a series: the photographer's page, a chat, sharing, and the two halves of the booking bar. */
export function SeriesDetailActionBar({ onHome, onChat, onShare, onWish, onBook }: SeriesDetailActionBarProps) {
  return (
    <div className={styles.bar}>
      <DebouncedTapArea data-small aria-label="摄影师主页" onTap={onHome}>
        <img src={AppImages.seriesShop} alt="" className={styles.shop} />
      </DebouncedTapArea>
      <DebouncedTapArea data-small aria-label="私聊" onTap={onChat}>
        <img src={AppImages.seriesMessage} alt="" className={styles.message} />
      </DebouncedTapArea>
      <DebouncedTapArea data-small aria-label="分享" onTap={onShare}>
        <img src={AppImages.seriesShare} alt="" className={styles.share} />
      </DebouncedTapArea>
      <BookingBar onWish={onWish} onBook={onBook} />
    </div>
  )
}

/** A single picture with two buttons over it. */
export function BookingBar({ onWish, onBook }: Pick<SeriesDetailActionBarProps, 'onWish' | 'onBook'>) {
  // The two tap areas have no content: what the user sees comes from the picture, and their place
  // over it from the stylesheet. A new picture with other proportions or another order of its
  // halves needs a matching change there.
  return (
    <div className={styles.booking}>
      <img src={AppImages.seriesBooking} alt="" />
      <DebouncedTapArea aria-label="心愿单" onTap={onWish} />
      <DebouncedTapArea aria-label="立刻预订" onTap={onBook} />
    </div>
  )
}
