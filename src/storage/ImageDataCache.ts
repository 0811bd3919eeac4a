/** Keeps the entries used last, up to its capacity. */
export class LruMap<Key, Value> {
  /** The entry used longest ago comes first. */
  private readonly entries = new Map<Key, Value>()

  constructor(private readonly capacity: number) {}

  get(key: Key): Value | undefined {
    const value = this.entries.get(key)
    if (value !== undefined) this.set(key, value)
    return value
  }

  set(key: Key, value: Value) {
    this.entries.delete(key)
    this.entries.set(key, value)
    if (this.entries.size > this.capacity) this.entries.delete(this.entries.keys().next().value as Key)
  }
}

const thumbnails = new LruMap<string, Blob>(500)
const keyOf = (asset: { id: string }, size: number) => `${size} ${asset.id}`

/** Thumbnails of the phone's own pictures, as small files: a tile that comes back shows its picture at once. */
export const ImageDataCache = {
  get: (asset: { id: string }, size: number) => thumbnails.get(keyOf(asset, size)),
  put: (asset: { id: string }, size: number, thumbnail: Blob) => thumbnails.set(keyOf(asset, size), thumbnail),
}
