import { AppLogger } from '@/core/AppLogger'
import { integer, recordOf, text } from '@/models/decodeRecord'
import { ServerConfig } from '@/net/ServerConfig'
import { wechatSdk } from '@/platform/wechatSdk'

/**
 * Requests to WeChat's platform go through our server. `secret` is a placeholder: anyone can read what a browser gets, so only the
 * server may hold the real one.
 */
const settings = {
  get host() {
    return ServerConfig.baseUrl
  },
  appId: import.meta.env.VITE_WECHAT_APP_ID ?? 'wxquovixnest',
  secret: 'held-by-the-server',
}

class WechatAccessToken extends recordOf({
  access_token: text,
  expires_in: integer,
  refresh_token: text,
  openid: text,
  scope: text,
  unionid: text,
}) {}

export class WechatUserInfo extends recordOf({
  openid: text,
  nickname: text,
  sex: integer,
  language: text,
  city: text,
  province: text,
  country: text,
  headimgurl: text,
}) {}

type Query = Record<string, string | undefined>

/** WeChat's error code for an access token that is no longer valid. */
const invalidToken = 40001

async function ask(path: string, query: Query): Promise<Record<string, unknown>> {
  const address = `${settings.host}${path}?${new URLSearchParams(query as Record<string, string>)}`
  const response = await fetch(address, { credentials: 'omit', signal: AbortSignal.timeout(30_000) })
  return (await response.json()) ?? {}
}

/** A reply without an openid is an error. */
async function askToken(path: string, query: Query) {
  const reply = await ask(path, query)
  return reply.openid ? WechatAccessToken.fromJson(reply) : undefined
}

const exchangeCode = (code?: string) =>
  askToken('/sns/oauth2/access_token', {
    code,
    secret: settings.secret,
    appid: settings.appId,
    grant_type: 'authorization_code',
  })

const refreshToken = ({ refresh_token }: WechatAccessToken) =>
  askToken('/sns/oauth2/refresh_token', { appid: settings.appId, grant_type: 'refresh_token', refresh_token })

const fetchUserInfo = ({ access_token, openid }: WechatAccessToken) => ask('/sns/userinfo', { access_token, openid })

async function identify(code?: string): Promise<WechatUserInfo | undefined> {
  const token = await exchangeCode(code)
  let reply = token && (await fetchUserInfo(token))
  if (token && reply?.errcode === invalidToken) {
    const renewed = await refreshToken(token)
    reply = renewed && (await fetchUserInfo(renewed))
  }
  return reply?.openid ? WechatUserInfo.fromJson(reply) : undefined
}

let latestCall = 0

/** Login with WeChat (OAuth): gets the user's identity there. */
export const WechatOAuthClient = {
  /**
   * `onConsent` is called once the user has agreed: only requests follow. If this is called again before WeChat has answered, the first
   * call resolves with 'replaced'.
   */
  async authorise(onConsent?: () => void): Promise<WechatUserInfo | 'failed' | 'replaced'> {
    const call = ++latestCall
    try {
      const { errCode, code } = await wechatSdk.sendAuth('snsapi_userinfo', 'wechat_quovixnest')
      if (call !== latestCall) return 'replaced'
      if (errCode !== 0) return 'failed'
      onConsent?.()
      return (await identify(code)) ?? 'failed'
    } catch (error) {
      AppLogger.error(error, 'WechatOAuthClient')
      return call === latestCall ? 'failed' : 'replaced'
    }
  },
}
