import { finalize, Observable, ReplaySubject, share, timer } from 'rxjs'
import { inTurn } from '@/core/inTurn'
import type { CacheFileEvent, CacheFileProgress, CacheFileResult } from '@/storage/CacheFileEvent'
import type { CacheStore } from '@/storage/CacheStore'
import type { HttpReply } from './carriers'
import { reasonOf, transfer } from './transfer'

/**
 * A browser opens six connections to a server. What waits for one in there counts as stalled after a while, and a tap has to
 * wait with it.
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
/** A picture that scrolls out of sight and back keeps its download. */
const patience = 1000
const week = 7 * 24 * 3600

/** A line that fails, or an answer of any status but success. Who has waited for a stalled line has waited long enough. */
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

/** A week from now unless the server says otherwise; its last word counts. */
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

/** The browser knows a stored file's type by its ending. */
export function extensionForMediaType(mediaType: string | undefined): string {
  const subtype = /^[\w-]+\/([a-z][\w.+-]*)/.exec(mediaType?.toLowerCase() ?? '')?.[1]
  return subtype ? (unlikeTheirType[subtype] ?? `.${subtype}`) : ''
}

/** A page or a refusal may come in the place of a picture: a hotel wants a login, say. It must not stay for a week. */
function isPicture({ status, data, header }: HttpReply<Blob>): boolean {
  return status === 304 || (data.size > 0 && !/^(text\/|application\/json)/.test(String(header('content-type'))))
}

interface DownloadOptions {
  /** Past the browser's own copy. */
  anew: boolean
  signal: AbortSignal
  tell: (progress: CacheFileProgress) => void
}

function request(url: string, eTag: string | undefined, { anew, signal, tell }: DownloadOptions) {
  return transfer('blob', url, {
    // What a tap asks for must not queue behind the pictures on screen.
    fetchOptions: { priority: 'low', ...(anew && { cache: 'reload' }) },
    // So the server knows that nobody asks for more than a picture.
    headers: { accept: 'image/*', ...(eTag && { 'if-none-match': eTag }) },
    onDownload: (received, total) => tell({ received, total }),
    signal,
  })
}

/** Fetches pictures for the cache. */
export class CacheWebHelper {
  private readonly running = new Map<string, Observable<CacheFileEvent>>()

  constructor(private readonly store: CacheStore) {}

  /** One download for an address, however many ask. It is broken off when nobody waits for it any more. */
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
    // It may be what the browser has kept from an earlier time.
    if (!isPicture(reply)) reply = await ask(true)
    if (!isPicture(reply)) throw new Error('No picture')
    const header = (name: string) => reply.header(name) ?? undefined
    const file = reply.status === 304 && known ? known.file : reply.data
    const result = {
      file,
      validTill: validTill(header('cache-control')),
      eTag: header('etag') ?? (file === reply.data ? undefined : known?.eTag),
    }
    // An identity card: the staff may see it, but it must not stay on their phones.
    if (/\bno-store\b/i.test(header('cache-control') ?? '')) this.store.remove(url)
    else this.store.put(url, result, extensionForMediaType(header('content-type')))
    return result
  }
}
