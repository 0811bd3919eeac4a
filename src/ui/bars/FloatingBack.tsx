import { navigator } from '@/core/navigator'
import { AppImages } from '@/ui/AppImages'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './FloatingBack.module.css'

/** The way back from a page without a bar: over its pictures, and while there is nothing else yet. */
export const FloatingBack = () => (
  <DebouncedTapArea data-small className={styles.back} aria-label="返回" onTap={() => navigator.pop()}>
    <img src={AppImages.backWhite} alt="" />
    <img src={AppImages.backGray} alt="" />
  </DebouncedTapArea>
)
