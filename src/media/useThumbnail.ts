import { useLayoutEffect, useState } from 'react'
import { makeThumbnail, usualSide } from '@/platform/media/makeThumbnail'
import { type AlbumAsset, photoLibrary } from '@/platform/media/photoLibrary'
import { holdAddress, releaseAddress } from '@/platform/objectAddress'
import { ImageDataCache } from '@/storage/ImageDataCache'

/** Those of files, in pixels: they stand beside a line of text, and the browser keeps each picture that it has shown. */
const fileSide = 66

async function makeSmall(picture: AlbumAsset | Blob, side: number, signal: AbortSignal): Promise<Blob | undefined> {
  if (picture instanceof Blob) return makeThumbnail(picture, 'image', fileSide)
  const thumbnail = await photoLibrary.thumbnail(picture, signal, side)
  if (thumbnail) ImageDataCache.put(picture, side, thumbnail)
  return thumbnail
}

/**
 * An address by which `<img>` shows a small picture of an asset: at once if it was seen before, nothing while it is made.
 * Of a file too; until that is ready, the last picture stays. `side`: its least width and height in pixels, if it is no usual one.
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
