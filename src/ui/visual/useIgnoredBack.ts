import { useEffect } from 'react'
import { navigator } from '@/core/navigator'
import { usePageKey } from './AppPageRoute'

/** The phone's own Back does not leave the page around this component: only its buttons do. */
export function useIgnoredBack() {
  const page = usePageKey()
  useEffect(() => navigator.onBack(() => true, page), [page])
}
