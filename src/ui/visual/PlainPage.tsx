import type { ReactNode } from 'react'
import { navigator } from '@/core/navigator'
import styles from './PlainPage.module.css'

/** A page with a title, a way back and a few lines in its middle. */
export function PlainPage({ title, children }: { title: string; children?: ReactNode }) {
  return (
    <div className={styles.page}>
      <header className={styles.bar}>
        {navigator.canPop && (
          <button type="button" className={styles.back} aria-label="返回" onClick={() => navigator.pop()} />
        )}
        <h1 className={styles.title}>{title}</h1>
      </header>
      <main className={styles.body}>{children}</main>
    </div>
  )
}
