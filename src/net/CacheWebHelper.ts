import { finalize, Observable, ReplaySubject, share, timer } from 'rxjs'
import { inTurn } from '@/core/inTurn'
import type { CacheFileEvent, CacheFileProgress, CacheFileResult } from '@/storage/CacheFileEvent'
import type { CacheStore } from '@/storage/CacheStore'
import type { HttpReply } from './carriers'
import { reasonOf, transfer } from './transfer'

/**
 * Downloads at a time from one server. A browser opens only six connections to it: requests that wait for a free one can run into
 * their time-out, and those of a tap would have to wait, too.
 */
const atOnce = 4
const lines = new Map<string, ReturnType<typeof inTurn>>()

function lineTo(url: string) {
  const { origin } = new URL(url)
  const line = lines.get(origin) ?? inTurn(atOnce)
  lines.set(origin, line)
  return line
}

const attemptLimit = 4
const retryDelay = 100
/** Milliseconds that a download goes on without a view: a picture may scroll out of sight and back. */
const patience = 1000
const week = 7 * 24 * 3600

/** Whether to try again: after a network error or an error status, but not after a time-out, as the user has waited long enough. */
function isPassing(failure: unknown): boolean {
  const reason = reasonOf(failure)
  return reason === 'line' || typeof reason === 'number'
}

async function retryAttempts<T>(action: () => Promise<T>): Promise<T> {
  for (let attempt = 1; ; attempt++) {
    try {
      return await action()
    } catch (error) {
      if (attempt === attemptLimit || !isPassing(error)) throw error
    }
    await new Promise((resolve) => setTimeout(resolve, retryDelay))
  }
}

/** Reads `Cache-Control`: a week from now unless it says otherwise. Its last directive counts. */
export function validTill(cacheControl: string | undefined, now = new Date()): Date {
  let seconds = week
  for (const part of cacheControl?.toLowerCase().split(',') ?? []) {
    const age = /^max-age=(\d+)$/.exec(part.trim())?.[1]
    if (part.trim() === 'no-cache') seconds = 0
    else if (Number(age) > 0) seconds = Number(age)
  }
  return new Date(now.getTime() + seconds * 1000)
}

const unlikeTheirType: Record<string, string> = { jpeg: '.jpg', 'svg+xml': '.svg', 'vnd.microsoft.icon': '.ico' }

/** The extension for a stored file: the browser tells the file's type by it. */
export function extensionForMediaType(mediaType: string | undefined): string {
  const subtype = /^[\w-]+\/([a-z][\w.+-]*)/.exec(mediaType?.toLowerCase() ?? '')?.[1]
  return subtype ? (unlikeTheirType[subtype] ?? `.${subtype}`) : ''
}

/** The login page of a hotel's Wi-Fi, say, or a refusal may come in place of a picture. It must not be cached for a week. */
function isPicture({ status, data, header }: HttpReply<Blob>): boolean {
  return status === 304 || (data.size > 0 && !/^(text\/|application\/json)/.test(String(header('content-type'))))
}

interface DownloadOptions {
  /** Bypasses the browser's own cache. */
  anew: boolean
  signal: AbortSignal
  tell: (progress: CacheFileProgress) => void
}

function request(url: string, eTag: string | undefined, { anew, signal, tell }: DownloadOptions) {
  return transfer('blob', url, {
    // The requests of a tap must not queue behind the pictures on screen.
    fetchOptions: { priority: 'low', ...(anew && { cache: 'reload' }) },
    // CSRF: another user may have written the address. By this header the server answers with a file, and runs no other route.
    headers: { accept: 'image/*', ...(eTag && { 'if-none-match': eTag }) },
    onDownload: (received, total) => tell({ received, total }),
    signal,
  })
}

/** Fetches pictures for the cache. */
export class CacheWebHelper {
  private readonly running = new Map<string, Observable<CacheFileEvent>>()

  constructor(private readonly store: CacheStore) {}

  /** All subscribers of an address share one download. It is cancelled after the last one has left. */
  download(url: string, { anew }: Pick<DownloadOptions, 'anew'>): Observable<CacheFileEvent> {
    const running = this.running.get(url)
    if (running) return running
    const download = this.start(url, anew).pipe(
      finalize(() => this.running.delete(url)),
      share({ connector: () => new ReplaySubject(1), resetOnRefCountZero: () => timer(patience) }),
    )
    this.running.set(url, download)
    return download
  }

  private start(url: string, anew: boolean): Observable<CacheFileEvent> {
    return new Observable((subscriber) => {
      const cancel = new AbortController()
      this.update(url, { anew, signal: cancel.signal, tell: (progress) => subscriber.next(progress) }).then(
        (result) => {
          subscriber.next(result)
          subscriber.complete()
        },
        (error) => subscriber.error(error),
      )
      return () => cancel.abort()
    })
  }

  private async update(url: string, options: DownloadOptions): Promise<CacheFileResult> {
    const known = await this.store.lookup(url)
    const inLine = lineTo(url)
    const ask = (anew: boolean) => retryAttempts(() => inLine(() => request(url, known?.eTag, { ...options, anew })))
    let reply = await ask(options.anew)
    // The browser's cache may hold a wrong answer from an earlier time.
    if (!isPicture(reply)) reply = await ask(true)
    if (!isPicture(reply)) throw new Error('No picture')
    const header = (name: string) => reply.header(name) ?? undefined
    const file = reply.status === 304 && known ? known.file : reply.data
    const result = {
      file,
      validTill: validTill(header('cache-control')),
      eTag: header('etag') ?? (file === reply.data ? undefined : known?.eTag),
    }
    // Identity cards: the staff may see them, but they must not stay on their phones.
    if (/\bno-store\b/i.test(header('cache-control') ?? '')) this.store.remove(url)
    else this.store.put(url, result, extensionForMediaType(header('content-type')))
    return result
  }
}
