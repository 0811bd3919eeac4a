import { AppImages } from '@/ui/AppImages'
import styles from './SelectableIconRow.module.css'

interface SelectableIconRowProps {
  /** One of the app's pictures. */
  icon?: string
  title: string
  selected: boolean
  onTap: () => void
}

/** One of several options of which one is chosen: a way to pay, a reason. */
export function SelectableIconRow({ icon, title, selected, onTap }: SelectableIconRowProps) {
  return (
    <button type="button" className={styles.row} aria-pressed={selected} onClick={onTap}>
      {icon && <img className={styles.icon} src={icon} alt="" />}
      <span className={styles.title}>{title}</span>
      <img className={styles.radio} src={selected ? AppImages.radioSelect : AppImages.radioUnselected} alt="" />
    </button>
  )
}
