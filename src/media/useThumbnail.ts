import { useLayoutEffect, useState } from 'react'
import { type AlbumAsset, photoLibrary } from '@/platform/media/photoLibrary'
import { holdAddress, releaseAddress } from '@/platform/objectAddress'
import { ImageDataCache } from '@/storage/ImageDataCache'

/** All thumbnails are of one size. */
const size = 0

/** An address by which `<img>` shows a small picture of an asset: at once if it was seen before, nothing while it is made. */
export function useThumbnail(asset: AlbumAsset | undefined): string | undefined {
  const [address, setAddress] = useState<string>()

  useLayoutEffect(() => {
    if (!asset) return
    const abort = new AbortController()
    let shown: Blob | undefined
    const show = (thumbnail: Blob) => {
      shown = thumbnail
      setAddress(holdAddress(thumbnail))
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
      releaseAddress(shown)
    }
  }, [asset])

  return address
}
