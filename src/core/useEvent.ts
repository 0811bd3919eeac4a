import { useEffect, useEffectEvent } from 'react'
import { type EventClass, eventBus } from './eventBus'

/** Hears every event of a kind as long as the component is there. */
export function useEvent<Event extends object>(kind: EventClass<Event>, listener: (event: Event) => void) {
  const onEvent = useEffectEvent(listener)
  useEffect(() => {
    const subscription = eventBus.on(kind).subscribe((event) => onEvent(event))
    return () => subscription.unsubscribe()
  }, [kind])
}
