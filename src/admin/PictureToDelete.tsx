import type { ReactNode } from 'react'
import { AppImages } from '@/ui/AppImages'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './PictureToDelete.module.css'

/** A picture, and in its corner what deletes it, if anything does. */
export const PictureToDelete = ({ onDelete, children }: { onDelete?: () => void; children: ReactNode }) => (
  <div className={styles.picture}>
    {children}
    {onDelete && (
      <DebouncedTapArea data-small className={styles.delete} aria-label="删除图片" onTap={onDelete}>
        <img src={AppImages.remove} alt="" />
      </DebouncedTapArea>
    )}
  </div>
)
