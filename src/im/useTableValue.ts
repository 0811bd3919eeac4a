import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { filter, merge, throttleTime } from 'rxjs'
import { attempt } from '@/core/attempt'
import { databaseState } from '@/platform/database'
import { useIsPageSeen } from '@/ui/visual/useIsPageSeen'
import { ChatSocketManager } from './ChatSocketManager'

/** After days away, thousands of changes come within seconds. */
const pause = 200

const tableNews = merge(
  ChatSocketManager.changes,
  // The file may open late.
  databaseState.pipe(filter((state) => state === 'stored')),
)

/** Runs it when something has changed in the tables: in sight soon, else when that part of the page is seen again. */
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

/** What is read from the tables, and read again when they or the key have changed. Nothing until it is there. */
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
