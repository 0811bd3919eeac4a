import styles from './SwitchRow.module.css'

interface SwitchRowProps {
  title: string
  value: boolean
  onChange: (value: boolean) => void
  /** For height, insets and colours. */
  className?: string
}

/** A setting that is on or off. A tap anywhere on the row changes it. */
export function SwitchRow({ title, value, onChange, className = '' }: SwitchRowProps) {
  return (
    <button
      type="button"
      role="switch"
      aria-checked={value}
      className={`${styles.row} ${className}`}
      onClick={() => onChange(!value)}
    >
      {title}
    </button>
  )
}
