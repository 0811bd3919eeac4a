import { useEffect, useEffectEvent } from 'react'
import { type EventClass, eventBus } from './eventBus'

/** Calls `listener` for every event of a kind while the component is mounted. */
export function useEvent<Event extends object>(kind: EventClass<Event>, listener: (event: Event) => void) {
  const onEvent = useEffectEvent(listener)
  useEffect(() => {
    const subscription = eventBus.on(kind).subscribe((event) => onEvent(event))
    return () => subscription.unsubscribe()
  }, [kind])
}
