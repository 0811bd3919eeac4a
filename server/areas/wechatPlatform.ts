/*
 * Plays both sides of WeChat's OAuth login in memory. Agreeing on the phone gives a code, the code
 * is exchanged for an access token and a refresh token, and the access token opens the user info.
 * That last step also records the identity in `wechatIdentities`, which the server's own login and
 * registration rely on. Codes, access tokens and refresh tokens are kept in separate lists, so one
 * cannot pass for another.
 */
import { randomBytes } from 'node:crypto'
import type { FastifyReply, FastifyRequest } from 'fastify'
import { day, minute } from '../clock.ts'
import type { LocalServer } from '../LocalServer.ts'
import { originOf } from '../pages/originOf.ts'
import { ShortLived } from '../people/shortLived.ts'
import { type WechatUser, wechatUsers } from './wechatUsers.ts'

const tokenSeconds = 7200

/** Stands in for WeChat: its app on the phone, where the user agrees, and its open platform, which says who that was. */
export function wechatPlatform(server: LocalServer) {
  const { http, wechatIdentities } = server
  const codes = new ShortLived<WechatUser>(server, 5 * minute)
  // The list counts in milliseconds, the reply in seconds: 7200 becomes 7,200,000, two hours.
  const tokens = new ShortLived<WechatUser>(server, tokenSeconds * 1000)
  const refreshTokens = new ShortLived<WechatUser>(server, 30 * day)

  /** Makes a new code or token for the user. */
  const handOut = (list: ShortLived<WechatUser>, user: WechatUser) => {
    // Sixteen random bytes make 32 hex digits, too many to guess or to meet twice.
    const secret = randomBytes(16).toString('hex')
    list.put(secret, user)
    return secret
  }

  http.get('/outside/wechat/accounts/', (request) =>
    wechatUsers.map(({ account, nickname, photo }) => ({
      account,
      nickname,
      headimgurl: `${originOf(request)}/${photo}`,
    })),
  )

  http.post('/outside/wechat/authorize/', (request) => {
    const { account, state } = (request.body ?? {}) as Record<string, unknown>
    // Compared strictly, so the account has to come as text: '1' finds the first user, the number
    // 1 nobody.
    const user = wechatUsers.find((other) => other.account === account)
    return user ? { errCode: 0, code: handOut(codes, user), state } : { errCode: -1, state }
  })

  /** The platform answers JSON as plain text. */
  const answer = (path: string, find: (query: Record<string, unknown>, request: FastifyRequest) => object) =>
    http.get(path, (request, reply: FastifyReply) =>
      reply
        .type('text/plain; charset=utf-8')
        .send(JSON.stringify(find(request.query as Record<string, unknown>, request))),
    )

  const tokenReply = (user: WechatUser) => ({
    access_token: handOut(tokens, user),
    expires_in: tokenSeconds,
    refresh_token: handOut(refreshTokens, user),
    openid: user.openid,
    scope: 'snsapi_userinfo',
    unionid: `u${user.openid}`,
  })

  answer('/sns/oauth2/access_token', ({ code, appid, secret }) => {
    // Taking a code uses it up. A request without `appid` or `secret` fails before that, and the
    // code stays good for a complete one.
    const user = appid && secret ? codes.take(String(code)) : undefined
    return user ? tokenReply(user) : { errcode: 40029, errmsg: 'invalid code' }
  })

  answer('/sns/oauth2/refresh_token', ({ refresh_token, appid }) => {
    // A refresh token works once as well; the reply brings its successor along with the new access
    // token.
    const user = appid ? refreshTokens.take(String(refresh_token)) : undefined
    return user ? tokenReply(user) : { errcode: 40030, errmsg: 'invalid refresh_token' }
  })

  answer('/sns/userinfo', ({ access_token, openid }, request) => {
    const user = tokens.get(String(access_token))
    // A valid token is not enough: it must belong to the `openid` that is asked for, or else a
    // phone could have another user confirmed.
    if (!user || user.openid !== openid) return { errcode: 40001, errmsg: 'invalid credential' }
    wechatIdentities.put(user.openid, user)
    const { nickname, sex, city, province, photo } = user
    const headimgurl = `${originOf(request)}/${photo}`
    return { openid, nickname, sex, language: 'zh_CN', city, province, country: 'CN', headimgurl }
  })
}
