import { Answer } from '@/agreed/answers'
import { AppLogger } from '@/core/AppLogger'
import { showToast } from '@/platform/showToast'
import type { TransferOptions } from './carriers'
import { apiErrorMessages, networkErrorText, tellingCodes } from './errorTexts'
import { exchange } from './exchange'
import { login } from './login'
import { TransferError } from './transfer'

const unknownFailure = '请求失败'
/** Stands where the server has sent no code. */
const noCode = '0'

export class ApiResponse {
  constructor(
    /** The server's code: "90" is success. */
    readonly ret: string | undefined,
    /** The whole reply. */
    readonly body: Readonly<Record<string, unknown>> = {},
    /** What to tell the user when it is no success. */
    readonly message = '',
  ) {}

  static unanswered = (message = '') => new ApiResponse(noCode, {}, message)

  get ok(): boolean {
    return this.ret === Answer.done
  }

  /** The request failed on its way, or its answer did: nobody knows whether it has done its work. */
  get isUnanswered(): boolean {
    return this.ret === noCode
  }

  /** What it is about is not there any more: somebody has deleted it elsewhere. */
  get hasGone(): boolean {
    return this.ret === Answer.gone
  }

  /** Why it is no success, where the page has no text of its own for that. */
  get reason(): string {
    return this.reasonOr()
  }

  /**
   * Why it is no success, in the server's own words where it has some: it writes them for users where money is concerned. Else
   * in the page's, unless the code says more. Nothing where the login has ended: the login page says enough.
   */
  reasonOr(text = this.message): string {
    const { errmsg } = this.body
    if (typeof errmsg === 'string' && errmsg) return errmsg
    const hasEnded = this.isUnanswered && !this.message
    return hasEnded || tellingCodes.has(this.ret) ? this.message : text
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

interface RequestOptions {
  /** Shows what went wrong on the way. A refusal by the server is the caller's to show. */
  toast?: boolean
}

interface Reply extends Record<string, unknown> {
  ret?: string
}

const isReply = (body: unknown): body is Reply =>
  typeof body === 'object' && body !== null && (!('ret' in body) || typeof body.ret === 'string')

/** What a reply says. Without a code it is none of the server's. */
export function readReply(body: unknown): ApiResponse {
  if (!isReply(body)) return ApiResponse.unanswered(unknownFailure)
  if (body.state === 0) return new ApiResponse(noCode, body, `错误码：${body.errorCode}，${JSON.stringify(body)}`)
  if (body.ret === Answer.done) return new ApiResponse(body.ret, body)
  const reason = apiErrorMessages[body.ret ?? ''] ?? body.errmsg
  return new ApiResponse(body.ret, body, typeof reason === 'string' ? reason : unknownFailure)
}

async function send(method: string, path: string, params?: object, { toast = false }: RequestOptions = {}) {
  const response = await ApiClient.request(method, path, params).then(readReply, (failure) =>
    ApiResponse.unanswered(networkErrorText(failure) ?? unknownFailure),
  )
  if (toast && response.isUnanswered && response.message) showToast(response.message, { place: 'top' })
  return response
}

/**
 * The road to the server. A request never fails: whatever happens to it is told by the response.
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

  /** The reply as it came, for those who have to know more or to break it off. It fails with a `TransferError`. */
  async request(method: string, path: string, params: object = {}, options: TransferOptions = {}): Promise<unknown> {
    const token = ApiClient.currentToken()
    // What a request carries is private and stays out of the log.
    const name = `${method} ${path}`
    AppLogger.success(`${name} …`)
    try {
      const reply = await exchange(method, path, params, { ...options, token })
      AppLogger.success(`${name}: ${reply?.ret}`)
      if (reply?.ret !== Answer.signedOut) return reply
      // An answer can be so late that the user has signed in again: it speaks of the login before.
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
