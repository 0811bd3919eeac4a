import { useState } from 'react'
import { useOwned } from '@/core/bloc/useBloc'
import type { RouteName } from '@/core/RouteTable'
import { pageMemory } from './pageMemory'

/** Pages that have sent a code since the app was started. Another of their kind may open before they close, and begins empty. */
const usedPages = new Set<RouteName>()

/**
 * The number on a page that sends codes. After a reload it is there again, for a phone may drop the page while its user reads the
 * message. When the page closes, it is forgotten.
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
