import { databaseState, openDatabase } from './database'

/** For tests: takes the database back from another window. The app reloads the page for that. */
export function reclaimDatabase() {
  if (databaseState.value === 'elsewhere') databaseState.next('closed')
  return openDatabase()
}
