import { useEffect, useState } from 'react'
import { AppLogger } from '@/core/AppLogger'
import { attempt } from '@/core/attempt'
import { type AlbumAsset, photoLibrary } from '@/platform/media/photoLibrary'
import { showToast } from '@/platform/showToast'
import { DraftStore } from '@/storage/DraftStore'
import { photosIn, withoutPhotos } from '@/storage/draftPhotos'

/** Without files of its own a browser's library begins anew with each reload, and so do its ids. */
async function isThere(photo: AlbumAsset): Promise<boolean> {
  const file = await attempt('restoreDraft', () => photoLibrary.file(photo).then((found) => ({ found })))
  // What cannot be read just now has not gone.
  return !file || file.found?.size === photo.size
}

/**
 * Reads a draft with the photos that are still on the phone; the person is told when some have gone. One that cannot be read
 * counts as none.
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

/** The same for a page that opens with it. Nothing until it is there. */
export function useRestoredDraft<Draft>(thing: string, Type: { fromJson(json: unknown): Draft }): Draft | undefined {
  const [draft, setDraft] = useState<Draft>()
  useEffect(() => void restoreDraft<Draft>(thing, Type).then(setDraft), [thing, Type])
  return draft
}
