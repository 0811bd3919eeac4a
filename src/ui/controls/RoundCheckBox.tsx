import { type ReactNode, useId } from 'react'
import styles from './RoundCheckBox.module.css'

interface RoundCheckBoxProps {
  id?: string
  value: boolean
  /** Without it, the box cannot be changed. */
  onChanged?: (value: boolean) => void
}

export function RoundCheckBox({ id, value, onChanged }: RoundCheckBoxProps) {
  return (
    <input
      id={id}
      type="checkbox"
      className={styles.box}
      data-small
      checked={value}
      disabled={!onChanged}
      onChange={(event) => onChanged?.(event.target.checked)}
    />
  )
}

interface CheckboxRowProps extends RoundCheckBoxProps {
  title: ReactNode
  /** The box comes before the title. */
  leading?: boolean
}

/** A check box with its words: a tap on either changes it. */
export function CheckboxRow({ title, leading = false, ...box }: CheckboxRowProps) {
  const id = useId()
  return (
    <label htmlFor={id} className={leading ? styles.leadingRow : styles.row}>
      <span>{title}</span>
      <RoundCheckBox {...box} id={id} />
    </label>
  )
}
