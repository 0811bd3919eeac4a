import { useEffect, useState } from 'react'
import { AppLogger } from '@/core/AppLogger'
import { attempt } from '@/core/attempt'
import { type AlbumAsset, photoLibrary } from '@/platform/media/photoLibrary'
import { showToast } from '@/platform/showToast'
import { DraftStore } from '@/storage/DraftStore'
import { photosIn, withoutPhotos } from '@/storage/draftPhotos'

/** Compares sizes, too: after its database was damaged, the library reuses its ids, so an id may mean another photo. */
async function isThere(photo: AlbumAsset): Promise<boolean> {
  const file = await attempt('restoreDraft', () => photoLibrary.file(photo).then((found) => ({ found })))
  // A read error does not mean that the photo is gone.
  return !file || file.found?.size === photo.size
}

/**
 * Reads a draft with the photos that are still on the phone, and tells the user if some are gone. An unreadable draft counts as
 * empty.
 *
 *     const draft = await restoreDraft('application', CertificationDraft)
 */
export async function restoreDraft<Draft>(thing: string, Type: { fromJson(json: unknown): Draft }): Promise<Draft> {
  try {
    const stored = DraftStore.read(thing) ?? {}
    const photos = photosIn(stored)
    const found = await Promise.all(photos.map(isThere))
    const gone = photos.filter((_, place) => !found[place])
    const draft = Type.fromJson(withoutPhotos(stored, gone))
    if (gone.length > 0) showToast(`${gone.length}张照片未能保留，请重新选择`)
    return draft
  } catch (error) {
    AppLogger.error(error, 'restoreDraft')
    return Type.fromJson({})
  }
}

/** `restoreDraft` for a page that opens with its draft. Undefined until that is read. */
export function useRestoredDraft<Draft>(thing: string, Type: { fromJson(json: unknown): Draft }): Draft | undefined {
  const [draft, setDraft] = useState<Draft>()
  useEffect(() => void restoreDraft<Draft>(thing, Type).then(setDraft), [thing, Type])
  return draft
}
