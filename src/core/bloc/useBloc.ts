import { useEffect, useEffectEvent, useRef, useSyncExternalStore } from 'react'
import type { AppBloc, BlocStateBase } from './AppBloc'
import type { RecordBloc } from './RecordBloc'

/** Something that a page owns and has to close: a state holder, a player, a controller. */
interface Closable {
  close(): void
}

/** Makes one object for the life of the component, and closes it after the component has unmounted. */
export function useOwned<T extends Closable>(create: () => T): T {
  const owned = useRef<T>(undefined)
  owned.current ??= create()
  const closing = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => {
    clearTimeout(closing.current)
    return () => {
      // Later, because in development React's `StrictMode` unmounts each component once and mounts it again at once.
      closing.current = setTimeout(() => owned.current?.close())
    }
  }, [])
  return owned.current
}

/** The holder's latest state; the component redraws with each new one. */
export function useBlocState(bloc: AppBloc): BlocStateBase {
  return useSyncExternalStore(
    (onChange) => {
      const subscription = bloc.stream.subscribe(onChange)
      return () => subscription.unsubscribe()
    },
    () => bloc.state,
  )
}

/** The holder's record; the component redraws with it. */
export function useRecord<Data extends object, Key>(bloc: RecordBloc<Data, Key>): Data | undefined {
  useBlocState(bloc)
  return bloc.data
}

/** Calls `listener` for every state from now on, also for two within one frame. For side effects; to draw, use `useBlocState`. */
export function useBlocListener(bloc: AppBloc, listener: (state: BlocStateBase) => void) {
  const onState = useEffectEvent(listener)
  useEffect(() => {
    const subscription = bloc.stream.subscribe((state) => onState(state))
    return () => subscription.unsubscribe()
  }, [bloc])
}
