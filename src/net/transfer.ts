import { byFetch, byXhr, type Contents, type HttpReply, type TransferOptions } from './carriers'
import { login, running } from './login'

/** So long may a request stand still, in milliseconds. */
const patience = 30_000

/** What has ended a request: a number is the status that was answered. */
type FailureReason =
  /** Nothing has moved any more, on the way out or back. */
  | 'sending'
  | 'waiting'
  | 'line'
  | 'cancelled'
  /** The login that it went out with is over. */
  | 'signedOut'
  | number

export class TransferError extends Error {
  constructor(readonly reason: FailureReason) {
    super(`Transfer failed: ${reason}`)
  }
}

/** Nothing: the error comes from elsewhere. */
export const reasonOf = (error: unknown) => (error instanceof TransferError ? error.reason : undefined)

/** Whether requests are on their way. What can wait leaves them the line. */
export const isLineBusy = () => running.size > 0

/**
 * Sends a request and gives up when it stalls. A browser's own time-out counts the whole request: it would end a large
 * upload on a slow line that is getting on well. It fails with a `TransferError`, also for a status that is no success.
 */
export async function transfer<As extends keyof Contents>(
  as: As,
  url: string,
  options: TransferOptions = {},
): Promise<HttpReply<Contents[As]>> {
  const { signal, token, body, fetchOptions, onUpload, onDownload } = options
  if (signal?.aborted) throw new TransferError('cancelled')
  if (!login.isOurs()) throw new TransferError('signedOut')
  // Only `fetch` knows priorities, and Node nothing else; only the older way tells how an upload gets on.
  const carry = fetchOptions || !globalThis.XMLHttpRequest ? byFetch : byXhr
  const abort = new AbortController()
  const giveUp = (reason: FailureReason) => abort.abort(new TransferError(reason))
  let isSending = carry === byXhr && body !== undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  const moved = () => {
    clearTimeout(timer)
    timer = setTimeout(() => giveUp(isSending ? 'sending' : 'waiting'), patience)
  }

  signal?.addEventListener('abort', () => giveUp('cancelled'))
  running.set(giveUp, token)
  moved()
  try {
    const answer = await carry(as, url, {
      ...options,
      signal: abort.signal,
      onUpload(sent, total) {
        isSending = sent !== total
        moved()
        onUpload?.(sent, total)
      },
      onDownload(received, total) {
        isSending = false
        moved()
        onDownload?.(received, total)
      },
    }).catch(() => {
      throw abort.signal.reason ?? new TransferError('line')
    })
    if (answer.status >= 300 && answer.status !== 304) throw new TransferError(answer.status)
    return answer as HttpReply<Contents[As]>
  } finally {
    running.delete(giveUp)
    clearTimeout(timer)
  }
}
