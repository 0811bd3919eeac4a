import { useState } from 'react'
import { useOwned } from '@/core/bloc/useBloc'
import type { RouteName } from '@/core/RouteTable'
import { pageMemory } from './pageMemory'

/**
 * The number on a page that sends codes. After a reload it is there again, for a phone may drop the page while its user reads the
 * message. When the page closes, it is forgotten.
 */
export function useMobile(page: RouteName) {
  const memory = pageMemory(`mobile ${page}`)
  const [mobile, setMobile] = useState(memory.get)
  useOwned(() => ({ close: () => memory.keep('') }))
  return { mobile, setMobile, keepMobile: () => memory.keep(mobile) }
}
