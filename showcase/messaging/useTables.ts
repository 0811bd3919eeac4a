import { useEffect, useRef, useState } from 'react'
import { filter, from, merge, startWith, switchMap, throttleTime } from 'rxjs'
import { AppLogger } from '@/core/AppLogger'
import { ChatSocketManager } from '@/im/ChatSocketManager'
import { databaseState } from '@/platform/database'

/** After days away, thousands of changes come within seconds. */
const pause = 200

/** What the phone's tables hold, read anew with each change in the chats. `key`: what else `read` depends on. */
export function useTables<T>(read: () => Promise<T>, key?: unknown): T | undefined {
  const [value, setValue] = useState<T>()
  const latest = useRef(read)
  latest.current = read
  // biome-ignore lint/correctness/useExhaustiveDependencies: another key is another question
  useEffect(() => {
    const tryToRead = () => latest.current().catch((error) => AppLogger.warning(error, 'useTables'))
    const returned = databaseState.pipe(filter((state) => state === 'stored'))
    const subscription = merge(ChatSocketManager.changes, returned)
      .pipe(
        startWith(undefined),
        throttleTime(pause, undefined, { leading: true, trailing: true }),
        switchMap(() => from(tryToRead())),
      )
      .subscribe((found) => found && setValue(found))
    return () => subscription.unsubscribe()
  }, [key])
  return value
}
