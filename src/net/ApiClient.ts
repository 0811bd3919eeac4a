import axios, { type AxiosInstance } from 'axios'
import { ConnectivityMonitor } from '@/platform/ConnectivityMonitor'
import { showToast } from '@/platform/showToast'
import { apiErrorMessages, RequestLogInterceptor, ResponseCodeInterceptor, SessionExpiredError } from './interceptors'
import { clientVersion, ServerConfig } from './ServerConfig'
import { giveUp, StalledError, transfer } from './transfer'

const unknownFailure = '请求失败'

export class ApiResponse {
  constructor(
    /** The server's code: "90" is success. "0": the request failed on the way. */
    readonly ret: string | undefined,
    /** The whole reply. */
    readonly body: Readonly<Record<string, unknown>> = {},
    /** What to tell the user when it is no success. */
    readonly message = '',
  ) {}

  get ok(): boolean {
    return this.ret === '90'
  }

  /** Why it is no success, in the server's own words where it has some: it writes them for users where money is concerned. */
  get reason(): string {
    const { errmsg } = this.body
    return typeof errmsg === 'string' && errmsg ? errmsg : this.message
  }

  /** Only with a success. */
  get data(): unknown {
    return this.ok ? (this.body.data ?? undefined) : undefined
  }

  /** The id that requests of a series answer beside `data`. */
  get spu_id(): string | undefined {
    return this.ok && typeof this.body.spu_id === 'string' ? this.body.spu_id : undefined
  }
}

export interface RequestOptions {
  /** Shows what went wrong on the way. A refusal by the server is the caller's to show. */
  toast?: boolean
}

let client: AxiosInstance | undefined

/** Makes the client anew, for the server address that holds now. */
export function initHttpClient(): AxiosInstance {
  client = axios.create({
    baseURL: ServerConfig.baseUrl,
    timeout: 30_000,
    headers: { version: clientVersion, Authorization: import.meta.env.VITE_AUTHORIZATION ?? 'quovix' },
    adapter: transfer,
  })
  const codes = new ResponseCodeInterceptor(ApiClient)
  client.interceptors.request.use(codes.onRequest)
  client.interceptors.request.use(RequestLogInterceptor.onRequest)
  client.interceptors.response.use(codes.onResponse)
  client.interceptors.response.use(RequestLogInterceptor.onResponse, RequestLogInterceptor.onError)
  return client
}

/** Names what happened to a request on its way, where there is a name for it. */
function networkErrorText(failure: unknown): string | undefined {
  if (failure instanceof StalledError) return failure.sending ? '请求超时~' : '响应超时~'
  if (axios.isCancel(failure)) return '请求取消~'
  if (!axios.isAxiosError(failure)) return undefined
  if (failure.response?.status === 500) return '服务器异常~'
  if (failure.response?.status === 404) return '未找到资源~'
  if (failure.response) return undefined
  return ConnectivityMonitor.lastResult === 'none' ? '网络未连接~' : '网络连接超时~'
}

interface Reply extends Record<string, unknown> {
  ret?: string
}

const isReply = (body: unknown): body is Reply =>
  typeof body === 'object' && body !== null && (!('ret' in body) || typeof body.ret === 'string')

/** What a reply says. "0" or no code at all: it is none of the server's. */
export function readReply(body: unknown): ApiResponse {
  if (!isReply(body)) return new ApiResponse('0', {}, unknownFailure)
  if (body.state === 0) return new ApiResponse('0', body, `错误码：${body.errorCode}，${JSON.stringify(body)}`)
  if (body.ret === '90') return new ApiResponse(body.ret, body)
  const reason = apiErrorMessages[body.ret ?? ''] ?? body.errmsg
  return new ApiResponse(body.ret, body, typeof reason === 'string' ? reason : unknownFailure)
}

function readFailure(failure: unknown): ApiResponse {
  // The login page opens: that says enough.
  if (failure instanceof SessionExpiredError) return new ApiResponse('0')
  return new ApiResponse('0', {}, networkErrorText(failure) ?? unknownFailure)
}

async function send(method: string, path: string, params: object = {}, { toast = false }: RequestOptions = {}) {
  const given = params instanceof FormData || Object.keys(params).length > 0 ? params : undefined
  // Two slashes at the beginning would name another server.
  const url = path.replace(/(^|[^:])\/{2,}/g, '$1/')
  const request = method === 'get' ? { method, url, params: given } : { method, url, data: given }
  const response = await ApiClient.httpClient.request(request).then(({ data }) => readReply(data), readFailure)
  if (toast && response.ret === '0' && response.message) showToast(response.message, { place: 'top' })
  return response
}

const cookie = (name: string) =>
  globalThis.document?.cookie
    .split('; ')
    .find((entry) => entry.startsWith(`${name}=`))
    ?.slice(name.length + 1)

/**
 * The road to the server. A request never fails: whatever happens to it is told by the response.
 *
 *     const response = await ApiClient.post('/usr/my_focus/', { username }, { toast: true })
 *     if (response.ok) …
 */
export const ApiClient = {
  /** For requests of another kind, such as files. */
  get httpClient(): AxiosInstance {
    return client ?? initHttpClient()
  },

  /** Called for each reply that says that the present login has ended, or that there is none. src/app/connectServices.ts fills it. */
  endSession: (): void => {},

  get: (path: string, params?: object, options?: RequestOptions) => send('get', path, params, options),
  post: (path: string, params?: object, options?: RequestOptions) => send('post', path, params, options),
  put: (path: string, params?: object, options?: RequestOptions) => send('put', path, params, options),
  delete: (path: string, params?: object, options?: RequestOptions) => send('delete', path, params, options),

  // The login lives in two cookies, which the browser keeps and sends by itself.
  currentUsername: () => cookie('username'),
  currentToken: () => cookie('Token'),
  /**
   * After each login. Any answer may prolong the login that has asked: one that comes late would bring its cookies back, in
   * place of the new ones.
   */
  leaveFormerLogins() {
    const present = ApiClient.currentToken()
    giveUp((request) => (request.token && request.token !== present ? new SessionExpiredError(request) : undefined))
  },
  /** Signs out on this device, whether or not the server can be reached. */
  forgetLogin() {
    // biome-ignore lint/suspicious/noDocumentCookie: the Cookie Store is missing on plain http and answers late
    for (const name of ['username', 'Token']) document.cookie = `${name}=; Path=/; Max-Age=0`
  },
}
