import { DecodeError, type FieldReader } from '@/models/decodeRecord'
import type { AlbumAsset } from '@/platform/media/photoLibrary'

/** Tells a photo of the phone's library from the other values of a draft. */
export const isDraftPhoto = (value: unknown): value is AlbumAsset =>
  typeof value === 'object' && value !== null && 'id' in value && 'kind' in value && 'duration' in value

/** Reads a field of a draft that holds a photo of the phone's library. */
export const draftPhoto: FieldReader<AlbumAsset> = (value) => {
  if (isDraftPhoto(value)) return value
  throw new DecodeError('photo expected')
}

/** All photos of a draft, at any depth. */
export function photosIn(draft: object): AlbumAsset[] {
  const photos: AlbumAsset[] = []
  JSON.stringify(draft, (_, value) => {
    if (isDraftPhoto(value)) photos.push(value)
    return value
  })
  return photos
}

/** A copy of the draft without these photos. Lists get shorter, without gaps. */
export const withoutPhotos = (draft: object, gone: readonly AlbumAsset[]): object =>
  JSON.parse(JSON.stringify(draft), (_, value) => {
    if (isDraftPhoto(value) && gone.some(({ id }) => id === value.id)) return undefined
    return Array.isArray(value) ? value.filter(() => true) : value
  })
