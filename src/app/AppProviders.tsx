import { useSyncExternalStore } from 'react'
import { databaseState, reclaimDatabase } from '@/platform/database'
import { PageStack } from '@/ui/visual/AppPageRoute'
import styles from './AppProviders.module.css'

const watchDatabase = (onChange: () => void) => {
  const subscription = databaseState.subscribe(onChange)
  return () => subscription.unsubscribe()
}

/** The root of all views. */
export function AppProviders() {
  const state = useSyncExternalStore(watchDatabase, () => databaseState.value)
  return (
    <>
      <PageStack />
      {state === 'elsewhere' && <OpenElsewhere />}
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
