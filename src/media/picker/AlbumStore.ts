import { BehaviorSubject, throttleTime } from 'rxjs'
import { inTurn } from '@/core/inTurn'
import type { MediaLimits } from '@/platform/media/describeMedia'
import {
  type Album,
  type AlbumAsset,
  type AlbumName,
  type LibraryView,
  photoLibrary,
} from '@/platform/media/photoLibrary'

const pageSize = 50

export interface OpenAlbum {
  readonly albums: readonly Album[]
  readonly current: Album
  /** What has been loaded of the current album, the newest first. */
  readonly assets: readonly AlbumAsset[]
}

/** The albums of the library as a picker sees them. It follows the library until it is closed. */
export class AlbumStore extends BehaviorSubject<OpenAlbum | undefined> {
  private readonly inOrder = inTurn(1)
  private readonly changes = photoLibrary.changes
    .pipe(throttleTime(2000, undefined, { leading: true, trailing: true }))
    .subscribe(() => this.show().catch(() => {}))

  readonly limits: LibraryView
  private readonly withheld: string[] = []

  constructor(
    limits: MediaLimits,
    private readonly isPrivate = false,
  ) {
    super(undefined)
    this.limits = { ...limits, withheld: this.withheld }
  }

  /** Call it with each photo that was added to the library for this picker. If that is private, no other picker offers the photo. */
  async take(asset: AlbumAsset) {
    if (!this.isPrivate) return
    this.withheld.push(asset.id)
    await photoLibrary.withhold([asset])
  }

  /** Shows an album from its beginning; the current one as far as it was loaded. */
  show(wanted?: AlbumName) {
    return this.inOrder(async () => {
      const name = wanted ?? this.value?.current.name ?? 'Recent'
      const loaded = name === this.value?.current.name ? this.value.assets : []
      const albums = await photoLibrary.albums(this.limits)
      const current = albums.find((album) => album.name === name) ?? (albums[0] as Album)
      const assets = await this.load(current, Math.max(pageSize, loaded.length))
      // Keeps the known record objects: tiles redraw only for a new one.
      const known = new Map(loaded.map((asset) => [asset.id, asset]))
      this.next({ albums, current, assets: assets.map((asset) => known.get(asset.id) ?? asset) })
    })
  }

  /** Loads the album up to this place, or to its end. */
  loadUpTo(place: number) {
    return this.inOrder(async () => {
      if (!this.value) return
      const { current, assets } = this.value
      if (assets.length > place || assets.length >= current.count) return
      const more = await this.load(current, Math.max(pageSize, place + 1 - assets.length), assets.at(-1))
      this.next({ ...this.value, assets: [...assets, ...more] })
    })
  }

  close() {
    this.changes.unsubscribe()
    this.complete()
  }

  private load({ name }: Album, limit: number, after?: AlbumAsset) {
    return photoLibrary.assets(name, { ...this.limits, limit, after })
  }
}
