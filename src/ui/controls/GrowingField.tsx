import type { ComponentProps } from 'react'
import styles from './GrowingField.module.css'

/** A text area that grows with its text, in every browser. `--inset` is its padding. */
export function GrowingField({ className = '', style, ...field }: ComponentProps<'textarea'>) {
  return (
    <span className={`${styles.box} ${className}`} style={style} data-text={field.value}>
      <textarea rows={1} {...field} />
    </span>
  )
}
