import { useSubject } from '@/core/useSubject'
import { databaseState, reclaimDatabase } from '@/platform/database'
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

/** Chats are written by one window at a time: the newest. */
function OpenElsewhere() {
  return (
    <section className={styles.elsewhere} role="alert">
      <h2>已在其他窗口打开</h2>
      <button type="button" onClick={() => reclaimDatabase()}>
        在此继续
      </button>
    </section>
  )
}
