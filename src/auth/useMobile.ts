import { useState } from 'react'
import { useOwned } from '@/core/bloc/useBloc'
import type { RouteName } from '@/core/RouteTable'
import { pageMemory } from './pageMemory'

/** Pages that have sent a code since the start. A second page of the same kind may open before the first closes: it begins empty. */
const usedPages = new Set<RouteName>()

/**
 * The mobile number on a page that sends SMS codes. It survives a reload, because a phone may discard the page while the user reads the
 * SMS. It is deleted when the page closes.
 */
export function useMobile(page: RouteName) {
  const memory = pageMemory(`mobile ${page}`)
  const [mobile, setMobile] = useState(() => (usedPages.has(page) ? '' : memory.get()))
  useOwned(() => ({ close: () => memory.keep('') }))
  const keepMobile = () => {
    usedPages.add(page)
    memory.keep(mobile)
  }
  return { mobile, setMobile, keepMobile }
}
