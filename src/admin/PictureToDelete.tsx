import type { ReactNode } from 'react'
import { AppImages } from '@/ui/AppImages'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './PictureToDelete.module.css'

/** A picture, with a button to delete it if `onDelete` is given. */
export const PictureToDelete = ({ onDelete, children }: { onDelete?: () => void; children: ReactNode }) => (
  <div className={styles.row}>
    {children}
    {onDelete && (
      <DebouncedTapArea className={styles.delete} aria-label="删除图片" onTap={onDelete}>
        <img src={AppImages.delete} alt="" />
      </DebouncedTapArea>
    )}
  </div>
)
