import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './ShareRebateBanner.module.css'

interface ShareRebateProps {
  onTap: () => void
}

/** A banner across the page: what the customer and a friend get when the friend books. */
export const ShareRebateBanner = ({ onTap }: ShareRebateProps) => (
  <DebouncedTapArea className={styles.banner} onTap={onTap}>
    <span className={styles.ribbon}>分享好友预约，各得3%返现</span>
    <span className={styles.pill}>立刻分享</span>
  </DebouncedTapArea>
)

/** The same as a card among others. */
export const ShareRebateCard = ({ onTap }: ShareRebateProps) => (
  <DebouncedTapArea className={styles.card} onTap={onTap}>
    <span className={styles.text}>分享给好友预约，各得3%返现</span>
    <span className={styles.share}>立刻分享</span>
  </DebouncedTapArea>
)
