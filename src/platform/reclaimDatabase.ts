import { databaseState, openDatabase } from './database'

/** For tests, whose page stays: takes the file back from a window that has had it. In the app a page begins anew for that. */
export function reclaimDatabase() {
  if (databaseState.value === 'elsewhere') databaseState.next('closed')
  return openDatabase()
}
