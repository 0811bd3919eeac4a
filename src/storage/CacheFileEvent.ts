/** A file of the cache, fresh from the server or stored. */
export interface CacheFileResult {
  readonly file: Blob
  /** Until then nobody asks the server for it. */
  readonly validTill: Date
  /** The server's mark of this very content. */
  readonly eTag?: string
}

export interface CacheFileProgress {
  /** Bytes so far, and in all where the server says it. */
  readonly received: number
  readonly total?: number
}

export type CacheFileEvent = CacheFileProgress | CacheFileResult

export const isCacheFile = (event: CacheFileEvent): event is CacheFileResult => 'file' in event
