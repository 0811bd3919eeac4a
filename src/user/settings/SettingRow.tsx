import { AppImages } from '@/ui/AppImages'
import { RowTile } from '@/ui/rows/RowTile'
import styles from './SettingRow.module.css'

interface SettingRowProps {
  title: string
  hint?: string
  onTap: () => void
}

/** A row of a settings page that opens another page. */
export function SettingRow({ title, hint, onTap }: SettingRowProps) {
  const trailing = (
    <span className={styles.way}>
      {hint}
      <img src={AppImages.rightArrow} alt="" />
    </span>
  )
  return <RowTile className={styles.row} middle={title} trailing={trailing} onTap={onTap} />
}
