import { AppImages } from '@/ui/AppImages'
import styles from './ViewModeSwitch.module.css'

/** 0: a grid of small pictures. 1: large single ones. */
export type ViewMode = 0 | 1

interface ViewModeSwitchProps {
  value: ViewMode
  onChanged: (value: ViewMode) => void
  /** What the small pictures are called here. */
  firstLabel: string
  /** Only the two icons show. */
  hideLabels?: boolean
}

/** In the header of a list of photos: small pictures or large ones. */
export function ViewModeSwitch({ value, onChanged, firstLabel, hideLabels = false }: ViewModeSwitchProps) {
  const option = (mode: ViewMode, label: string, chosenIcon: string, icon: string) => (
    <button type="button" aria-pressed={value === mode} onClick={() => value !== mode && onChanged(mode)}>
      <img src={value === mode ? chosenIcon : icon} alt={hideLabels ? label : ''} />
      {!hideLabels && label}
    </button>
  )
  return (
    <div className={styles.switch}>
      {option(0, firstLabel, AppImages.thumbnailSelected, AppImages.thumbnailNormal)}
      {option(1, '大图欣赏', AppImages.largerSelectBig, AppImages.largerNormalBig)}
    </div>
  )
}
