import { useEffect, useEffectEvent, useRef, useSyncExternalStore } from 'react'
import type { AppBloc, BlocStateBase } from './AppBloc'
import type { RecordBloc } from './RecordBloc'

/** Something that a page owns and has to let go of: a holder, a player, a controller. */
interface Closable {
  close(): void
}

/** Makes one object for the life of the component and closes it when the component leaves. */
export function useOwned<T extends Closable>(create: () => T): T {
  const owned = useRef<T>(undefined)
  owned.current ??= create()
  const closing = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => {
    clearTimeout(closing.current)
    return () => {
      // In development React takes each component off once and puts it back at once.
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

/** Hears every state from now on, also two within one frame. For steps and messages; what is drawn needs `useBlocState`. */
export function useBlocListener(bloc: AppBloc, listener: (state: BlocStateBase) => void) {
  const onState = useEffectEvent(listener)
  useEffect(() => {
    const subscription = bloc.stream.subscribe((state) => onState(state))
    return () => subscription.unsubscribe()
  }, [bloc])
}
