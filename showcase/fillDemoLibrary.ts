import { type AssetKind, describeMedia, type MediaLimits } from '@/platform/media/describeMedia'
import { makeThumbnail } from '@/platform/media/makeThumbnail'
import { type AlbumAsset, type AlbumName, photoLibrary } from '@/platform/media/photoLibrary'

const photoCount = 60

/** Every ninth is a clip. */
export function demoAsset(place: number, kind: AssetKind = place % 9 === 4 ? 'video' : 'image'): AlbumAsset {
  const duration = kind === 'video' ? 3 + (place % 7) : 0
  return {
    id: String(place),
    kind,
    title: `IMG_${2000 + place}`,
    type: '',
    width: 1600,
    height: 1200,
    duration,
    size: 4e6,
  }
}

const numberOf = ({ id }: AlbumAsset) => String((Number(id) % photoCount) + 1).padStart(3, '0')
const photoOf = (asset: AlbumAsset) => `photo-${numberOf(asset)}.jpg`
const clipOf = (asset: AlbumAsset) => `clip-${numberOf(asset)}.webm`

/**
 * Replaces the phone's photo library by `count` pictures of the server. The real one needs the database, which only one window can
 * open, and the board shows all scenes at once, each in a window of its own.
 */
export function fillDemoLibrary(count: number) {
  const files = new Map<string, File>()
  const all = Array.from({ length: count }, (_, place) => demoAsset(place))
  const read = async (asset: AlbumAsset) =>
    files.get(asset.id) ??
    (await fetch(`/files/seed/${asset.kind === 'video' ? clipOf(asset) : photoOf(asset)}`)).blob()
  const within =
    ({ kind, longest = Number.POSITIVE_INFINITY }: MediaLimits = {}) =>
    (asset: AlbumAsset) =>
      (!kind || asset.kind === kind) && asset.duration <= longest

  const albums: Record<AlbumName, (asset: AlbumAsset) => boolean> = {
    Recent: () => true,
    Camera: ({ id }) => Number(id) % 3 === 0,
    Videos: ({ kind }) => kind === 'video',
    Quovix: ({ id }) => Number(id) % 10 === 7,
  }
  const stand: Partial<typeof photoLibrary> = {
    albums: async (limits) =>
      Object.entries(albums)
        .map(([name, holds]) => ({ name: name as AlbumName, count: all.filter(within(limits)).filter(holds).length }))
        .filter((album) => album.name === 'Recent' || album.count > 0),
    assets: async (album, { after, limit = 50, ...limits } = {}) => {
      const held = all.filter(within(limits)).filter(albums[album])
      const start = after ? held.findIndex(({ id }) => id === after.id) + 1 : 0
      return held.slice(start, start + limit)
    },
    file: read,
    thumbnail: async (asset) => {
      const file = files.get(asset.id)
      return file ? makeThumbnail(file, asset.kind) : (await fetch(`/files/seed/${photoOf(asset)}_300x300`)).blob()
    },
    add: async (file, _, limits) => {
      const asset = {
        id: `new ${files.size}`,
        title: file.name,
        size: file.size,
        ...(await describeMedia(file, limits)),
      }
      files.set(asset.id, file)
      all.unshift(asset)
      photoLibrary.changes.next()
      return asset
    },
  }
  Object.assign(photoLibrary, stand)
}
