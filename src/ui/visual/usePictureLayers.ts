import { useCallback, useLayoutEffect, useRef, useState } from 'react'
import { ImageCacheManager } from '@/storage/ImageCacheManager'
import { useNetworkReturn } from './useNetworkReturn'

/** One layer of a picture view: the picture, the message that it failed, or the placeholder until then. */
interface FadeLayer {
  key: number
  /** An address for `<img>`. */
  picture?: string
  hasFailed?: boolean
}

let lastKey = 0
const layer = (content: Omit<FadeLayer, 'key'> = {}): FadeLayer => ({ key: ++lastKey, ...content })

/**
 * What to draw for a picture from the server, from bottom to top: the last layer is the present one, those under it fade out. A
 * cached picture is there from the first frame on.
 */
export function usePictureLayers(address: string) {
  const [layers, setLayers] = useState<FadeLayer[]>([])
  const [attempt, setAttempt] = useState(0)
  const add = useCallback((next: FadeLayer) => setLayers((before) => [...before, next]), [])
  const retry = useCallback(() => {
    ImageCacheManager.instance.discard(address)
    setAttempt((count) => count + 1)
  }, [address])
  const renewed = useRef('')

  // biome-ignore lint/correctness/useExhaustiveDependencies: each attempt starts over
  useLayoutEffect(() => {
    if (!address) return setLayers([layer({ hasFailed: true })])
    setLayers([])
    const subscription = ImageCacheManager.instance.picture(address).subscribe({
      next: (picture) => add(layer({ picture })),
      error: () => add(layer({ hasFailed: true })),
    })
    setLayers((known) => (known.length > 0 ? known : [layer()]))
    return () => subscription.unsubscribe()
  }, [address, attempt, add])

  useNetworkReturn(address !== '' && layers.at(-1)?.hasFailed === true, retry)

  return {
    layers,
    drop: (gone: FadeLayer) => setLayers((before) => before.filter((one) => one !== gone)),
    /** The browser cannot read the file. It may have been damaged on its way, so it is fetched anew, once. */
    fail() {
      if (renewed.current === address) return add(layer({ hasFailed: true }))
      renewed.current = address
      retry()
    },
    retry,
  }
}
