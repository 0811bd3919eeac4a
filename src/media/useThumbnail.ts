import { useLayoutEffect, useState } from 'react'
import { makeThumbnail, usualSide } from '@/platform/media/makeThumbnail'
import { type AlbumAsset, photoLibrary } from '@/platform/media/photoLibrary'
import { holdAddress, releaseAddress } from '@/platform/objectAddress'
import { ImageDataCache } from '@/storage/ImageDataCache'

/** Side of a file's thumbnail in pixels. Small, as it stands beside a line of text, and the browser keeps each picture it has shown. */
const fileSide = 66

async function makeSmall(picture: AlbumAsset | Blob, side: number, signal: AbortSignal): Promise<Blob | undefined> {
  if (picture instanceof Blob) return makeThumbnail(picture, 'image', fileSide)
  const thumbnail = await photoLibrary.thumbnail(picture, signal, side)
  if (thumbnail) ImageDataCache.put(picture, side, thumbnail)
  return thumbnail
}

/**
 * The address of a thumbnail for `<img>`. That of an asset is there at once if it was shown before, and undefined while it is made.
 * While that of a file is made, the last thumbnail stays. `side`: its least width and height in pixels, for an asset.
 */
export function useThumbnail(picture: AlbumAsset | Blob | undefined, side = usualSide): string | undefined {
  const [address, setAddress] = useState<string>()

  useLayoutEffect(() => {
    const abort = new AbortController()
    let shown: Blob | undefined
    const show = (thumbnail: Blob | undefined) => {
      if (!thumbnail || abort.signal.aborted) return
      shown = thumbnail
      setAddress(holdAddress(thumbnail))
    }
    const isFile = picture instanceof Blob
    const known = picture && !isFile && ImageDataCache.get(picture, side)
    if (!isFile) setAddress(undefined)
    if (known) show(known)
    else if (picture) makeSmall(picture, side, abort.signal).then(show, () => {})
    return () => {
      abort.abort()
      releaseAddress(shown)
    }
  }, [picture, side])

  return address
}
