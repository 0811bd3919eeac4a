/*
 * Signs in a user by an identity that WeChat has confirmed, or binds that WeChat to a mobile
 * number. Both ways look the `openid` up in `wechatIdentities`, which the platform's user info
 * route fills, so an `openid` sent by a phone counts for nothing by itself. A login that finds no
 * account keeps the identity, and the registration that follows uses it up.
 */
import { Answer, closedAccount } from '../../src/agreed/answers.ts'
import { beginningOf } from '../../src/agreed/characters.ts'
import { longest } from '../../src/agreed/limits.ts'
import { Refusal } from '../call.ts'
import { countFor } from '../callers.ts'
import type { LocalServer } from '../LocalServer.ts'
import { readNickname } from '../people/nickname.ts'
import type { Account } from '../tables/people.ts'
import type { WechatUser } from './wechatUsers.ts'

/** Login with WeChat, and binding it to a number. */
export function wechatArea(server: LocalServer) {
  const { accounts, smsCodes, wechatIdentities, pictures, store } = server

  const identityOf = (openid: string): WechatUser => {
    const identity = wechatIdentities.get(openid)
    if (!identity) throw new Refusal(Answer.notConfirmed, '微信未确认')
    return identity
  }

  server.on('POST', '/usr/wechat_login/', 'guest', (call) => {
    const { openid } = identityOf(call.text('openid'))
    const account = accounts.ofWechat(openid)
    // Keep the identity: the phone needs it to bind this WeChat to a number.
    if (!account) return Answer.unknownMobile
    wechatIdentities.remove(openid)
    return accounts.letIn(account, call)
  })

  // No account, or one without a WeChat, passes. Registration asks this twice, before and after
  // its wait for the picture.
  const refuseBound = (account: Account | undefined) => {
    if (account?.wechatOpenid) throw new Refusal(Answer.mobileTaken, '手机号已绑定其他微信')
  }

  server.on('GET', '/usr/wechat_register/', 'guest', (call) => {
    const mobile = call.text('mobile')
    refuseBound(accounts.ofMobile(mobile))
    smsCodes.send(call, mobile, 'wechat')
  })

  /** Nickname and avatar come from WeChat, not from the request. */
  server.on('POST', '/usr/wechat_register/', 'guest', async (call) => {
    const mobile = call.text('mobile')
    const { openid, nickname, photo } = identityOf(call.text('openid'))
    refuseBound(accounts.ofMobile(mobile))
    if (accounts.ofWechat(openid)) throw new Refusal(Answer.notAllowed, '微信已绑定其他账号')
    // The code is used after the checks above, so that a refused binding does not cost it. The
    // identity goes before the wait for the picture: a second request with the same `openid` then
    // finds none.
    smsCodes.use(call, mobile, 'wechat', call.text('check_code'))
    wechatIdentities.remove(openid)
    const copy = accounts.ofMobile(mobile) ? undefined : await pictures.copy(photo)
    // Another request may have opened or bound the account meanwhile.
    const known = accounts.ofMobile(mobile)
    refuseBound(known)
    if (known?.isBanned) throw new Refusal(Answer.noSuchUser, closedAccount)
    countFor(known?.username)
    const binding = { wechat: nickname, wechatOpenid: openid }
    const name = readNickname(server, beginningOf(nickname, longest.nickname))
    // A known account keeps its nickname and photo and gains just the two WeChat fields. A new one
    // is opened without a nickname if none could be read.
    const account = known
      ? store.tables.accounts.put({ ...known, ...binding })
      : accounts.open({ mobile, ...(name && { nickname: name }), photo: copy ?? '', ...binding })
    return accounts.letIn(account, call)
  })
}
