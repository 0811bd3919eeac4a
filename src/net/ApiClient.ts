import { Answer } from '@/agreed/answers'
import { AppLogger } from '@/core/AppLogger'
import { showToast } from '@/platform/showToast'
import type { TransferOptions } from './carriers'
import { apiErrorMessages, networkErrorText, tellingCodes } from './errorTexts'
import { exchange } from './exchange'
import { login } from './login'
import { TransferError } from './transfer'

const unknownFailure = '请求失败'
/** The code of a response when no valid answer came. */
const noCode = '0'

export class ApiResponse {
  constructor(
    /** The server's code: "90" is success. */
    readonly ret: string,
    /** The whole reply. */
    readonly body: Readonly<Record<string, unknown>> = {},
    /** What to tell the user when the request failed. */
    readonly message = '',
  ) {}

  static unanswered = (message = '') => new ApiResponse(noCode, {}, message)

  get ok(): boolean {
    return this.ret === Answer.done
  }

  /** The request or its answer got lost: the server may have carried it out, or not. */
  get isUnanswered(): boolean {
    return this.ret === noCode
  }

  /** What the request is about no longer exists: it was deleted elsewhere. */
  get hasGone(): boolean {
    return this.ret === Answer.gone
  }

  /** Why the request failed, for pages that have no text of their own for that. */
  get reason(): string {
    return this.reasonOr()
  }

  /**
   * Why the request failed: the server's own text if it sent one, which it writes for users where money is concerned. Else `text`,
   * the page's own, unless the code says more (`tellingCodes`). Empty when the login has ended: the login page says enough.
   */
  reasonOr(text = this.message): string {
    const { errmsg } = this.body
    if (typeof errmsg === 'string' && errmsg) return errmsg
    const hasEnded = this.isUnanswered && !this.message
    return hasEnded || tellingCodes.has(this.ret) ? this.message : text
  }

  /** `undefined` unless the request succeeded. */
  get data(): unknown {
    return this.ok ? (this.body.data ?? undefined) : undefined
  }

  /** The id of a series, which some answers have beside `data`. */
  get spu_id(): string | undefined {
    return this.ok && typeof this.body.spu_id === 'string' ? this.body.spu_id : undefined
  }
}

interface RequestOptions {
  /** Shows a toast when no answer came. A refusal by the server has to be shown by the caller. */
  toast?: boolean
}

interface Reply extends Record<string, unknown> {
  ret?: string
}

const isReply = (body: unknown): body is Reply =>
  typeof body === 'object' && body !== null && (!('ret' in body) || typeof body.ret === 'string')

/**
 * Reads a reply. What the server cannot have sent, such as the error page of a proxy, counts as no answer. `isRead`: it answers a GET,
 * which also succeeds by its `data` alone.
 */
export function readReply(body: unknown, isRead = false): ApiResponse {
  if (!isReply(body)) return ApiResponse.unanswered(unknownFailure)
  if (body.state === 0) return new ApiResponse(noCode, body, `错误码：${body.errorCode}，${JSON.stringify(body)}`)
  const hasData = isRead && body.ret === undefined && body.data !== undefined
  if (body.ret === Answer.done || hasData) return new ApiResponse(Answer.done, body)
  if (!body.ret) return ApiResponse.unanswered(unknownFailure)
  const reason = apiErrorMessages[body.ret] ?? body.errmsg
  return new ApiResponse(body.ret, body, typeof reason === 'string' ? reason : unknownFailure)
}

async function send(method: string, path: string, params?: object, { toast = false }: RequestOptions = {}) {
  const response = await ApiClient.request(method, path, params).then(
    (body) => readReply(body, method === 'get'),
    (failure) => ApiResponse.unanswered(networkErrorText(failure) ?? unknownFailure),
  )
  if (toast && response.isUnanswered && response.message) showToast(response.message, { place: 'top' })
  return response
}

/**
 * Sends requests to the server. `get`, `post`, `put` and `delete` never throw: the response tells what went wrong.
 *
 *     const response = await ApiClient.post('/usr/my_focus/', { username }, { toast: true })
 *     if (response.ok) …
 */
export const ApiClient = {
  /** Called for each reply that says that the present login has ended, or that there is none. src/app/connectServices.ts fills it. */
  endSession: (): void => {},

  get: (path: string, params?: object, options?: RequestOptions) => send('get', path, params, options),
  post: (path: string, params?: object, options?: RequestOptions) => send('post', path, params, options),
  put: (path: string, params?: object, options?: RequestOptions) => send('put', path, params, options),
  delete: (path: string, params?: object, options?: RequestOptions) => send('delete', path, params, options),

  /** The raw reply, for callers that follow the progress of a request or cancel it. Throws a `TransferError`. */
  async request(method: string, path: string, params: object = {}, options: TransferOptions = {}): Promise<unknown> {
    const token = ApiClient.currentToken()
    // What a request carries is private and stays out of the log.
    const name = `${method} ${path}`
    AppLogger.success(`${name} …`)
    try {
      const reply = await exchange(method, path, params, { ...options, token })
      AppLogger.success(`${name}: ${reply?.ret}`)
      if (reply?.ret !== Answer.signedOut) return reply
      // A late answer can be about an earlier login: the user may have signed in again since.
      const present = ApiClient.currentToken()
      if (login.isOurs() && (!present || present === token)) ApiClient.endSession()
      throw new TransferError('signedOut')
    } catch (error) {
      AppLogger.error(error, name)
      throw error
    }
  },

  currentUsername: login.username,
  currentToken: login.token,
}
