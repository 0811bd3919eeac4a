import type { AxiosResponse, InternalAxiosRequestConfig } from 'axios'
import { AppLogger } from '@/core/AppLogger'
import { checkServerTime } from '@/storage/serverClock'

/** What the server's codes mean to a user. */
export const apiErrorMessages: Readonly<Record<string, string>> = {
  '3001': '摄影服务已删除',
  '4001': '操作失败',
  '4002': '短信验证码错误',
  '4003': '短信验证码过期',
  '4004': '缺少必要参数',
  '4005': '用户错误',
  '4006': '账号或密码错误',
  '4007': '手机号错误',
  '4008': '手机号已注册',
  '4009': '图片上传失败',
  '4014': '该用户未注册',
  '4015': '摄影服务已下架',
  '4101': '未登录',
  '5000': '数据库异常',
  '5001': '邮箱错误',
  '5002': '电话错误',
  '5003': '无匹配数据',
  '5004': '新密码错误',
  '5005': '第三方认证错误',
  '5006': '操作失败,请重试',
  '5008': '对方开启评论权限',
  '5009': '删除失败，双方互评之后才可以删除',
}

/** Method and path. What a request carries is private and stays out of the log. */
const nameOf = (config?: InternalAxiosRequestConfig) => `${config?.method?.toUpperCase()} ${config?.url?.split('?')[0]}`

/** Writes each request and how it ended to the debug log. */
export const RequestLogInterceptor = {
  onRequest(config: InternalAxiosRequestConfig) {
    AppLogger.success(`${nameOf(config)} …`)
    return config
  },
  onResponse(response: AxiosResponse) {
    AppLogger.success(`${nameOf(response.config)}: ${response.data?.ret ?? response.status}`)
    return response
  },
  onError(error: Error & { config?: InternalAxiosRequestConfig }) {
    AppLogger.error(`${nameOf(error.config)}: ${error.message}`)
    throw error
  },
}

/** The server does not know the session any more. */
export class SessionExpiredError extends Error {
  constructor(readonly config: InternalAxiosRequestConfig) {
    super(apiErrorMessages['4101'])
  }
}

declare module 'axios' {
  interface InternalAxiosRequestConfig {
    /** Of the login that the request went out with. */
    token?: string
    /** By this phone's clock. */
    sentAt?: number
  }
}

interface Login {
  currentToken: () => string | undefined
  endSession: () => void
}

/** Ends the session when the server answers that nobody is signed in. */
export class ResponseCodeInterceptor {
  constructor(private readonly login: Login) {}

  onRequest = (config: InternalAxiosRequestConfig) => {
    config.token = this.login.currentToken()
    config.sentAt = Date.now()
    return config
  }

  onResponse = (response: AxiosResponse) => {
    const { date } = response.headers
    if (date && response.config.sentAt) checkServerTime(date, response.config.sentAt)
    if (response.data?.ret !== '4101') return response
    // An answer can be so late that the user has signed in again: it speaks of the login before.
    const token = this.login.currentToken()
    if (!token || token === response.config.token) this.login.endSession()
    throw new SessionExpiredError(response.config)
  }
}
