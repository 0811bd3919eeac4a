/** A file of the cache, fresh from the server or stored. */
export interface CacheFileResult {
  readonly file: Blob
  /** Until then the server is not asked again. */
  readonly validTill: Date
  /** The server's name for this version of the content: the `ETag` header. */
  readonly eTag?: string
}

export interface CacheFileProgress {
  /** Bytes. `total` is missing when the server does not tell it. */
  readonly received: number
  readonly total?: number
}

export type CacheFileEvent = CacheFileProgress | CacheFileResult

export const isCacheFile = (event: CacheFileEvent): event is CacheFileResult => 'file' in event
