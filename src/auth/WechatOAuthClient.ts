import { AppLogger } from '@/core/AppLogger'
import { integer, recordOf, text } from '@/models/decodeRecord'
import { ServerConfig } from '@/net/ServerConfig'
import { wechatSdk } from '@/platform/wechatSdk'

/**
 * WeChat's platform is asked through our server. What it takes for a secret is a placeholder: everybody can read what a
 * browser gets, so only a server may hold the real one.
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

/** The access token does not count any more. */
const invalidToken = 40001

async function ask(path: string, query: Query): Promise<Record<string, unknown>> {
  const address = `${settings.host}${path}?${new URLSearchParams(query as Record<string, string>)}`
  const response = await fetch(address, { credentials: 'omit', signal: AbortSignal.timeout(30_000) })
  return (await response.json()) ?? {}
}

/** Nothing but an openid tells a success. */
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

/** Finds out who the user is for WeChat. */
export const WechatOAuthClient = {
  /**
   * `onConsent` is called once the user has agreed: from then on it is only a matter of requests. A call that WeChat has not
   * answered yet ends with the next one, as 'replaced'.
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
