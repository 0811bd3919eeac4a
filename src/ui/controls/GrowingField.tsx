import type { ComponentProps } from 'react'
import styles from './GrowingField.module.css'

/** As high as its text, in every browser. `--inset` is the air around that. */
export function GrowingField({ className = '', style, ...field }: ComponentProps<'textarea'>) {
  return (
    <span className={`${styles.box} ${className}`} style={style} data-text={field.value}>
      <textarea rows={1} {...field} />
    </span>
  )
}
