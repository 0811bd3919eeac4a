import { useState } from 'react'
import { useOwned } from '@/core/bloc/useBloc'
import { DraftStore } from './DraftStore'

/** A draft that belongs to its page: whoever leaves that gives it up. A reload does not come by here. */
export function usePageDraft(thing: string) {
  useOwned(() => ({ close: () => DraftStore.write(thing, undefined) }))
}

/** What somebody fills in, with the way to change it. Each change is kept in the draft. */
export function useDraftForm<Form extends object>(thing: string, Type: new () => Form, start: Form | (() => Form)) {
  const [form, setForm] = useState(start)
  const change = (part: Partial<Form>) =>
    setForm((before) => {
      const next = Object.assign(new Type(), before, part)
      DraftStore.write(thing, next)
      return next
    })
  return [form, change] as const
}
