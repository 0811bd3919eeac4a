/** The ways to read an answer. */
export interface Contents {
  text: string
  blob: Blob
}

type Progress = (done: number, total?: number) => void

export interface TransferOptions {
  method?: string
  headers?: Record<string, string>
  body?: string | FormData
  signal?: AbortSignal
  /** The token of the login that the request belongs to. */
  token?: string
  /** Options that `XMLHttpRequest` does not have. */
  fetchOptions?: Pick<RequestInit, 'priority' | 'cache'>
  onUpload?: Progress
  onDownload?: Progress
}

export interface HttpReply<Data> {
  status: number
  header: (name: string) => string | null
  data: Data
}

type Carrier = (as: keyof Contents, url: string, options: TransferOptions) => Promise<HttpReply<unknown>>

export const byFetch: Carrier = async (as, url, { method, headers, body, signal, fetchOptions, onDownload }) => {
  const response = await fetch(url, { method, headers, body, signal, ...fetchOptions })
  const total = Number(response.headers.get('content-length')) || undefined
  let received = 0
  const counter = new TransformStream<Uint8Array, Uint8Array>({
    transform(part, counted) {
      received += part.length
      onDownload?.(received, total)
      counted.enqueue(part)
    },
  })
  const counted = new Response(response.body?.pipeThrough(counter), response)
  return { status: response.status, header: (name) => response.headers.get(name), data: await counted[as]() }
}

/** Reports the progress of an upload, which `fetch` cannot. */
export const byXhr: Carrier = (as, url, { method = 'get', headers = {}, body, signal, onUpload, onDownload }) =>
  new Promise((resolve, reject) => {
    const request = new XMLHttpRequest()
    request.open(method, url)
    request.responseType = as
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value)
    request.upload.onprogress = ({ loaded, total }) => onUpload?.(loaded, total)
    request.onprogress = ({ loaded, total }) => onDownload?.(loaded, total)
    request.onloadend = () => {
      const { status, response: data } = request
      // Without a status there is no answer, whatever has happened.
      if (status === 0) reject()
      else resolve({ status, header: (name) => request.getResponseHeader(name), data })
    }
    signal?.addEventListener('abort', () => request.abort())
    request.send(body)
  })
