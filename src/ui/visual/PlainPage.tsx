import type { ReactNode } from 'react'
import { navigator } from '@/core/navigator'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { PageScaffold } from './PageScaffold'
import styles from './PlainPage.module.css'

/** A page with a title, a way back and a few lines in its middle. */
export function PlainPage({ title, children }: { title: string; children?: ReactNode }) {
  return (
    <PageScaffold bar={<CommonAppBar title={title} leading={navigator.canPop ? undefined : null} flat />}>
      <div className={styles.body}>{children}</div>
    </PageScaffold>
  )
}
