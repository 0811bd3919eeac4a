import { BehaviorSubject } from 'rxjs'
import type { AlbumAsset } from '@/platform/media/photoLibrary'

/** The chosen pictures, in the order of choosing. */
export class PickerSelection extends BehaviorSubject<readonly AlbumAsset[]> {
  constructor(
    readonly limit: number,
    chosen: readonly AlbumAsset[] = [],
  ) {
    super(chosen.slice(0, limit))
  }

  get isFull() {
    return this.value.length >= this.limit
  }

  /** Its place in the order, from 1. 0: not chosen. */
  numberOf = (asset: AlbumAsset) => this.value.findIndex(({ id }) => id === asset.id) + 1

  /** False when the limit is reached. */
  select(asset: AlbumAsset): boolean {
    if (this.numberOf(asset) > 0) return true
    if (this.isFull) return false
    this.next([...this.value, asset])
    return true
  }

  deselect(...assets: AlbumAsset[]) {
    this.next(this.value.filter(({ id }) => assets.every((asset) => asset.id !== id)))
  }
}
