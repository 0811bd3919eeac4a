import { useSubject } from '@/core/useSubject'
import { AppGlobals } from '@/models/AppGlobals'
import { ApiClient } from '@/net/ApiClient'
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

/** All windows share one login. Where another has changed it, this one must not go on in somebody else's name. */
function goOn() {
  if (ApiClient.currentUsername() === AppGlobals.currentUser?.username) reclaimDatabase()
  else window.location.reload()
}

/** Chats are written by one window at a time: the newest. */
function OpenElsewhere() {
  return (
    <section className={styles.elsewhere} role="alert">
      <h2>已在其他窗口打开</h2>
      <button type="button" onClick={goOn}>
        在此继续
      </button>
    </section>
  )
}
