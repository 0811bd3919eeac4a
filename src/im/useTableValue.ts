import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { filter, merge, throttleTime } from 'rxjs'
import { attempt } from '@/core/attempt'
import { databaseState } from '@/platform/database'
import { useIsPageSeen } from '@/ui/visual/useIsPageSeen'
import { ChatSocketManager } from './ChatSocketManager'

/** Throttles: after days offline, thousands of changes come within seconds. */
const pause = 200

const tableNews = merge(
  ChatSocketManager.changes,
  // The database may open after the page.
  databaseState.pipe(filter((state) => state === 'stored')),
)

/** Calls `onNews` after a change in the chat tables: soon while this part of the page is visible, else once it is visible again. */
export function useTableNews(onNews: () => void, isShown = true) {
  const isSeen = useIsPageSeen() && isShown
  const isOutdated = useRef(false)

  const tell = useEffectEvent(() => {
    isOutdated.current = !isSeen
    if (isSeen) onNews()
  })
  useEffect(() => {
    const subscription = tableNews
      .pipe(throttleTime(pause, undefined, { leading: true, trailing: true }))
      .subscribe(() => tell())
    return () => subscription.unsubscribe()
  }, [])
  useEffect(() => {
    if (isSeen && isOutdated.current) tell()
  }, [isSeen])
}

/** A value from the tables, read again when they or `key` change. Undefined until it is there. */
export function useTableValue<Value>(read: (key?: string) => Promise<Value>, key?: string): Value | undefined {
  const [value, setValue] = useState<Value>()
  const readNow = useEffectEvent(async (key?: string) => {
    const present = await attempt('useTableValue', () => read(key))
    if (present !== undefined) setValue(present)
  })
  useEffect(() => {
    readNow(key)
  }, [key])
  useTableNews(() => readNow(key))
  return value
}
