import type { AppColor } from '@/ui/colors'
import styles from './StatusChipStrip.module.css'

interface StatusChip {
  label: string
  color: AppColor
  count: number
}

interface StatusChipStripProps {
  chips: readonly StatusChip[]
  selected: number | undefined
  onSelect: (index: number) => void
}

/** A row of statuses, each with its number of entries. At most one of them is chosen. */
export const StatusChipStrip = ({ chips, selected, onSelect }: StatusChipStripProps) => (
  <div className={styles.strip}>
    {chips.map(({ label, color, count }, index) => (
      <button
        key={label}
        type="button"
        aria-pressed={index === selected}
        style={{ color }}
        onClick={() => index !== selected && onSelect(index)}
      >
        <b>{count}</b>
        <span>{label}</span>
      </button>
    ))}
  </div>
)
