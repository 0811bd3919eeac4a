import { byFetch, byXhr, type Contents, type HttpReply, type TransferOptions } from './carriers'
import { login, running } from './login'

/** The time-out: milliseconds without any progress. */
const patience = 30_000

/** Why a request failed. A number is the HTTP status of the answer. */
type FailureReason =
  /** Timed out while sending, or while waiting for the answer. */
  | 'sending'
  | 'waiting'
  /** A network error. */
  | 'line'
  | 'cancelled'
  /** The login that it was sent with has ended. */
  | 'signedOut'
  | number

export class TransferError extends Error {
  constructor(readonly reason: FailureReason) {
    super(`Transfer failed: ${reason}`)
  }
}

/** `undefined` for any other error. */
export const reasonOf = (error: unknown) => (error instanceof TransferError ? error.reason : undefined)

/** Whether requests are running. Work that can wait lets them finish first. */
export const isLineBusy = () => running.size > 0

/**
 * Sends a request, and gives up when it makes no progress. A browser's own time-out counts the whole request, and would end a
 * large upload on a slow network. Throws a `TransferError`, also for an error status.
 */
export async function transfer<As extends keyof Contents>(
  as: As,
  url: string,
  options: TransferOptions = {},
): Promise<HttpReply<Contents[As]>> {
  const { signal, token, body, fetchOptions, onUpload, onDownload } = options
  if (signal?.aborted) throw new TransferError('cancelled')
  if (!login.isOurs()) throw new TransferError('signedOut')
  // Only `fetch` has priorities, and Node has nothing else; only `XMLHttpRequest` reports the progress of an upload.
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
