import axios, { type AxiosAdapter, AxiosError, type InternalAxiosRequestConfig } from 'axios'

/** Nothing has moved for as long as the request's `timeout`. */
export class StalledError extends AxiosError {
  constructor(
    /** The request was still on its way out; else the reply did not come. */
    readonly sending: boolean,
    config: InternalAxiosRequestConfig,
  ) {
    super(`no progress for ${config.timeout} ms`, AxiosError.ETIMEDOUT, config)
  }
}

/** What is on its way, and how to give it up. */
const running = new Map<InternalAxiosRequestConfig, (reason: Error) => void>()

/** Whether requests are on their way. What can wait leaves them the line. */
export const isLineBusy = () => running.size > 0

/** Breaks off all requests for which there is a reason. */
export function giveUp(reasonFor: (request: InternalAxiosRequestConfig) => Error | undefined) {
  for (const [request, end] of running) {
    const reason = reasonFor(request)
    if (reason) end(reason)
  }
}

/**
 * Sends a request and gives up when it stalls. A browser's own time-out counts the whole request: it would end a large
 * upload on a slow line that is getting on well.
 */
export const transfer: AxiosAdapter = async (config) => {
  const abort = new AbortController()
  let sending = config.data !== undefined
  let reason: Error | undefined
  let timer: ReturnType<typeof setTimeout> | undefined

  const end = (why: Error) => {
    reason = why
    abort.abort()
  }
  const moved = () => {
    clearTimeout(timer)
    if (config.timeout) timer = setTimeout(() => end(new StalledError(sending, config)), config.timeout)
  }

  config.signal?.addEventListener?.('abort', () => abort.abort())
  if (config.signal?.aborted) abort.abort()
  moved()
  running.set(config, end)
  try {
    // Only `fetch` knows priorities; only the older way tells how an upload gets on.
    return await axios.getAdapter(config.fetchOptions ? 'fetch' : axios.defaults.adapter)({
      ...config,
      timeout: 0,
      signal: abort.signal,
      onUploadProgress: (event) => {
        sending = event.loaded !== event.total
        moved()
        config.onUploadProgress?.(event)
      },
      onDownloadProgress: (event) => {
        sending = false
        moved()
        config.onDownloadProgress?.(event)
      },
    })
  } catch (error) {
    throw reason ?? error
  } finally {
    running.delete(config)
    clearTimeout(timer)
  }
}
