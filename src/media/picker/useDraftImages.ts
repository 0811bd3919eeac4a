import { useState } from 'react'
import type { UploadedImage } from '@/models/UploadedImage'
import type { AlbumAsset } from '@/platform/media/photoLibrary'
import { assetsOf, recordsFromAssets } from './recordsFromAssets'

/** The pictures of a form that are kept in its draft. `change`: the form's function that changes the draft. */
export function useDraftImages(start: AlbumAsset[] = [], change: (part: { photos: AlbumAsset[] }) => void) {
  const [images, setImages] = useState(() => recordsFromAssets(start))
  const changeImages = (next: UploadedImage[]) => {
    setImages(next)
    change({ photos: assetsOf(next) })
  }
  return [images, changeImages] as const
}
