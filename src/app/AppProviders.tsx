import { useSubject } from '@/core/useSubject'
import { databaseState } from '@/platform/database'
import { PageStack } from '@/ui/visual/AppPageRoute'
import styles from './AppProviders.module.css'

/** The root of all views. */
export function AppProviders() {
  const isElsewhere = useSubject(databaseState, (state) => state === 'elsewhere')
  return (
    <>
      <PageStack />
      {isElsewhere && <OpenElsewhere />}
    </>
  )
}

/** Covers this window when a newer one is open: only one can write to the database of the chats, and data here may be out of date. */
function OpenElsewhere() {
  return (
    <section className={styles.elsewhere} role="alert">
      <h2>已在其他窗口打开</h2>
      <button type="button" onClick={() => window.location.reload()}>
        在此继续
      </button>
    </section>
  )
}
