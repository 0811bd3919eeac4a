import { useLayoutEffect, useState } from 'react'
import { type AlbumAsset, photoLibrary } from '@/platform/media/photoLibrary'
import { holdAddress, releaseAddress } from '@/platform/objectAddress'
import { ImageDataCache } from '@/storage/ImageDataCache'

/** All thumbnails are of one size. */
const size = 0

/**
 * An address by which `<img>` shows a small picture of an asset: at once if it was seen before, nothing while it is made. A
 * file is shown as it is.
 */
export function useThumbnail(picture: AlbumAsset | Blob | undefined): string | undefined {
  const [address, setAddress] = useState<string>()

  useLayoutEffect(() => {
    if (!picture) return
    const abort = new AbortController()
    let shown: Blob | undefined
    const show = (thumbnail: Blob) => {
      shown = thumbnail
      setAddress(holdAddress(thumbnail))
    }
    const known = picture instanceof Blob ? picture : ImageDataCache.get(picture, size)
    if (known) show(known)
    else {
      const asset = picture as AlbumAsset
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
  }, [picture])

  return address
}
