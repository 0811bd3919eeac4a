import { useLayoutEffect, useState } from 'react'
import { type AlbumAsset, photoLibrary } from '@/platform/media/photoLibrary'
import { ImageDataCache } from '@/storage/ImageDataCache'

/** All thumbnails are of one size. */
const size = 0

/** An address by which `<img>` shows a small picture of an asset: at once if it was seen before, nothing while it is made. */
export function useThumbnail(asset: AlbumAsset | undefined): string | undefined {
  const [address, setAddress] = useState<string>()

  useLayoutEffect(() => {
    if (!asset) return
    const abort = new AbortController()
    let held: string | undefined
    const show = (thumbnail: Blob) => {
      held = URL.createObjectURL(thumbnail)
      setAddress(held)
    }
    const known = ImageDataCache.get(asset, size)
    if (known) show(known)
    else {
      photoLibrary.thumbnail(asset, abort.signal).then(
        (thumbnail) => {
          if (!thumbnail) return
          ImageDataCache.put(asset, size, thumbnail)
          if (!abort.signal.aborted) show(thumbnail)
        },
        () => {},
      )
    }
    return () => {
      abort.abort()
      setAddress(undefined)
      if (held) URL.revokeObjectURL(held)
    }
  }, [asset])

  return address
}
