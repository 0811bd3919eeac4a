import { useRef, useState } from 'react'
import { useOwned } from '@/core/bloc/useBloc'
import { DraftStore } from './DraftStore'

/** Deletes a draft when the user leaves its page. A reload keeps it: components do not unmount then. */
export function usePageDraft(thing: string) {
  useOwned(() => ({ close: () => DraftStore.write(thing, undefined) }))
}

/**
 * A form that is saved as a draft with each change. Returns the form, the function that changes it, and a ref to the latest form,
 * which may not be drawn yet. `change()` without a part empties the form and deletes the draft.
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
