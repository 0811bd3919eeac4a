import { useCallback, useEffect, useState } from 'react'
import { attempt } from '@/core/attempt'
import { useNetworkReturn } from './useNetworkReturn'

/**
 * What a view needs of the app's own data: undefined until it is there, null when it did not come. Then it is read again as
 * soon as the network is back, or by `load`.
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
