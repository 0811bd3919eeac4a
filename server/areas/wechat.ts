import type { LocalServer } from '../app.ts'
import { Refusal } from '../call.ts'
import type { WechatUser } from '../seeds/wechatUsers.ts'
import type { Account } from '../tables/people.ts'

const longestNickname = 12

/** Login with WeChat, and binding it to a number. */
export function wechatArea(server: LocalServer) {
  const { accounts, smsCodes, wechatIdentities, pictures, store } = server

  const identityOf = (openid: string): WechatUser => {
    const identity = wechatIdentities.get(openid)
    if (!identity) throw new Refusal('5005', '微信未确认')
    return identity
  }

  const bind = (account: Account, { openid, nickname }: WechatUser) =>
    store.tables.accounts.put({ ...account, wechat: nickname, wechatOpenid: openid })

  /** What the client says about nickname and picture is not needed: WeChat has told both. */
  const openAccount = async (mobile: string, identity: WechatUser) => {
    const account = accounts.open({ mobile, nickname: identity.nickname.slice(0, longestNickname) })
    const photo = await pictures.copy(identity.photo)
    return { ...account, photo: photo ?? '' }
  }

  server.on('POST', '/usr/wechat_login/', 'guest', (call) => {
    const { openid } = identityOf(call.text('openid'))
    const account = accounts.ofWechat(openid)
    // The word of WeChat stays good for the binding that follows.
    if (!account) return '4014'
    wechatIdentities.remove(openid)
    return accounts.letIn(account, call)
  })

  const refuseBound = (account: Account | undefined) => {
    if (account?.wechatOpenid) throw new Refusal('4008', '手机号已绑定其他微信')
  }

  server.on('GET', '/usr/wechat_register/', 'guest', (call) => {
    const mobile = call.text('mobile')
    refuseBound(accounts.ofMobile(mobile))
    smsCodes.send(mobile, 'wechat')
  })

  server.on('POST', '/usr/wechat_register/', 'guest', async (call) => {
    const mobile = call.text('mobile')
    const identity = identityOf(call.text('openid'))
    const known = accounts.ofMobile(mobile)
    refuseBound(known)
    if (accounts.ofWechat(identity.openid)) throw new Refusal('4001', '微信已绑定其他账号')
    smsCodes.use(mobile, 'wechat', call.text('check_code'))
    wechatIdentities.remove(identity.openid)
    return accounts.letIn(bind(known ?? (await openAccount(mobile, identity)), identity), call)
  })
}
