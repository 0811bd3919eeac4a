import { useEffect, useRef, useState } from 'react'
import { useOwned } from '@/core/bloc/useBloc'
import { DraftStore } from './DraftStore'

/** Deletes a draft when the user leaves its page. A reload keeps it: components do not unmount then. */
export function usePageDraft(thing: string) {
  useOwned(() => ({ close: () => DraftStore.write(thing, undefined) }))
}

/**
 * A form that is saved as a draft with each change. Returns the form, the function that changes it, and a ref to the latest form,
 * which may not be drawn yet. `change()` without a part empties the form and deletes the draft. Once the form has closed, `change` does
 * nothing: a photo that was still being checked would bring the deleted draft back.
 */
export function useDraftForm<Form extends object>(thing: string, Type: new () => Form, start: Form | (() => Form)) {
  const [form, setForm] = useState(start)
  const latest = useRef(form)
  const isClosed = useRef(false)
  useEffect(() => {
    isClosed.current = false
    return () => {
      isClosed.current = true
    }
  }, [])
  const change = (part?: Partial<Form>) => {
    if (isClosed.current) return
    latest.current = Object.assign(new Type(), part && latest.current, part)
    setForm(latest.current)
    DraftStore.write(thing, part && latest.current)
  }
  return [form, change, latest] as const
}
