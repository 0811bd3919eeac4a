import { useCallback, useEffect, useState } from 'react'
import { attempt } from '@/core/attempt'
import { useNetworkReturn } from './useNetworkReturn'

/**
 * Loads a data file of the app. `content` is undefined while it loads, and null when that has failed: it is then loaded again as
 * soon as there is a network, or by `load`.
 */
export function useAppData<Content>(read: () => Promise<Content>) {
  const [content, setContent] = useState<Content | null>()
  const load = useCallback(async () => {
    setContent(undefined)
    setContent((await attempt('useAppData', read)) ?? null)
  }, [read])
  useEffect(() => {
    load()
  }, [load])
  useNetworkReturn(content === null, load)
  return { content, load }
}
