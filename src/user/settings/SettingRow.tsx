import { AppImages } from '@/ui/AppImages'
import { RowTile } from '@/ui/rows/RowTile'
import styles from './SettingRow.module.css'

interface SettingRowProps {
  title: string
  hint?: string
  /** The only row of its page. */
  isSingle?: boolean
  onTap: () => void
}

/** A row of a settings page that opens another page. */
export function SettingRow({ title, hint, isSingle = false, onTap }: SettingRowProps) {
  const trailing = (
    <span className={styles.way}>
      {hint}
      <img src={AppImages.rightArrow} alt="" />
    </span>
  )
  const className = `${styles.row} ${isSingle ? styles.single : ''}`
  return <RowTile className={className} middle={title} trailing={trailing} onTap={onTap} />
}
