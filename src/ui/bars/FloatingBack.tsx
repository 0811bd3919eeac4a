import { navigator } from '@/core/navigator'
import { AppImages } from '@/ui/AppImages'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './FloatingBack.module.css'

/** The back button of a page without a top bar: it floats over the pictures, and is there while the page still loads. */
export const FloatingBack = () => (
  <DebouncedTapArea data-small className={styles.back} aria-label="返回" onTap={() => navigator.pop()}>
    <img src={AppImages.backWhite} alt="" />
    <img src={AppImages.backGray} alt="" />
  </DebouncedTapArea>
)
