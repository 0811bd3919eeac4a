import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './IconCountLabel.module.css'

interface IconCountLabelProps {
  icon: string
  /** What the icon means. */
  label: string
  /** As the server writes it; "0" is not shown. */
  count?: string
  onTap?: () => void
}

/** The comments or shares of an entry. */
export function IconCountLabel({ icon, label, count, onTap }: IconCountLabelProps) {
  return (
    <DebouncedTapArea className={styles.count} data-small disabled={!onTap} onTap={onTap}>
      <img src={icon} alt={label} />
      {count !== '0' && count}
    </DebouncedTapArea>
  )
}
