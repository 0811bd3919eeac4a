import { useRef, useState } from 'react'
import { useOwned } from '@/core/bloc/useBloc'
import { DraftStore } from './DraftStore'

/** A draft that belongs to its page: whoever leaves that gives it up. A reload does not come by here. */
export function usePageDraft(thing: string) {
  useOwned(() => ({ close: () => DraftStore.write(thing, undefined) }))
}

/**
 * What somebody fills in, the way to change it, and the form as it is by now, before a page has drawn it. Each change is kept
 * in the draft; one without a part gives the whole draft up.
 */
export function useDraftForm<Form extends object>(thing: string, Type: new () => Form, start: Form | (() => Form)) {
  const [form, setForm] = useState(start)
  const latest = useRef(form)
  const change = (part?: Partial<Form>) => {
    latest.current = Object.assign(new Type(), part && latest.current, part)
    setForm(latest.current)
    DraftStore.write(thing, part && latest.current)
  }
  return [form, change, latest] as const
}
