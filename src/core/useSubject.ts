import { useCallback, useSyncExternalStore } from 'react'
import type { BehaviorSubject } from 'rxjs'

/** What `read` makes of a subject's latest value; the component redraws when that changes. */
export function useSubject<Value, Part>(subject: BehaviorSubject<Value>, read: (value: Value) => Part): Part {
  const subscribe = useCallback(
    (onChange: () => void) => {
      const subscription = subject.subscribe(onChange)
      return () => subscription.unsubscribe()
    },
    [subject],
  )
  return useSyncExternalStore(subscribe, () => read(subject.value))
}
