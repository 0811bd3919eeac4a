import { filter, Observable } from 'rxjs'
import { CacheWebHelper } from '@/net/CacheWebHelper'
import { holdAddress, releaseAddress } from '@/platform/objectAddress'
import { type CacheFileEvent, isCacheFile } from './CacheFileEvent'
import { CacheStore } from './CacheStore'

/** Every picture from the server comes through here: from memory, from the device, or from the network. */
export class ImageCacheManager {
  static readonly instance = new ImageCacheManager()

  private readonly store = new CacheStore()
  private readonly web = new CacheWebHelper(this.store)
  private readonly discarded = new Set<string>()

  /**
   * What to show for a picture: an address for `<img>`, at once if the picture was seen before, and a second one when the
   * stored picture was out of date. It fails when there is nothing to show; subscribe again to try again.
   *
   * The address is valid as long as the subscription: unsubscribe when the view unmounts.
   */
  picture(url: string): Observable<string> {
    return new Observable((subscriber) => {
      let shown: Blob | undefined
      const show = (file: Blob) => {
        if (file === shown) return
        releaseAddress(shown)
        shown = file
        subscriber.next(holdAddress(file))
      }
      const files = this.fileStream(url).pipe(filter(isCacheFile))
      const subscription = files.subscribe({
        next: ({ file }) => show(file),
        error: (error) => subscriber.error(error),
      })
      return () => {
        subscription.unsubscribe()
        releaseAddress(shown)
      }
    })
  }

  /** Deletes the file of an address, which may be damaged. The next load bypasses the browser's cache, too. */
  discard(url: string) {
    this.store.remove(url)
    this.discarded.add(url)
  }

  /**
   * The stored file, then a fresh one if that was out of date, with the progress of its download. It fails only when there
   * was no file at all: an old picture is better than none.
   */
  fileStream(url: string): Observable<CacheFileEvent> {
    return new Observable((subscriber) => {
      const known = this.store.memoryFile(url)
      if (known) subscriber.next(known)
      this.store.lookup(url).then((stored) => {
        if (subscriber.closed) return
        if (stored && !known) subscriber.next(stored)
        if (stored && stored.validTill > new Date()) return subscriber.complete()
        const download = this.web.download(url, { anew: this.discarded.delete(url) }).subscribe({
          next: (event) => subscriber.next(event),
          error: (error) => (stored ? subscriber.complete() : subscriber.error(error)),
          complete: () => subscriber.complete(),
        })
        subscriber.add(download)
      })
    })
  }
}
