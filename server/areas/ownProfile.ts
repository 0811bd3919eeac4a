/*
 * Lets signed-in users read their own record, set their privacy switches and bind a WeChat
 * identity. Both writes put back the whole account row, made of `call.me` and the changed fields.
 */
import { Answer } from '../../src/agreed/answers.ts'
import { Refusal } from '../call.ts'
import type { LocalServer } from '../LocalServer.ts'
import { privacySwitches, userRecord } from '../records/userRecord.ts'

/** A user's own profile, privacy switches and WeChat. `applicationsArea` takes changes of the profile: they share its path. */
export function ownProfileArea(server: LocalServer) {
  const { accounts, wechatIdentities, store } = server

  for (const path of ['/usr/identify/', '/usr/set_privacy/']) {
    server.on('GET', path, 'user', (call) => userRecord(server, call.me, call.me))
  }

  server.on('POST', '/usr/set_privacy/', 'user', (call) => {
    const { me } = call
    // Turns the keys of the request into the field names of the account. Switches that did not
    // change are left out and keep their value.
    const changes = Object.entries(privacySwitches)
      .filter(([key]) => call.hasChanged(key))
      .map(([key, name]) => [name, call.flag(key)])
    // Runs for all changes before the write, so a refusal of one leaves every switch as it was.
    for (const [name] of changes) server.lateRequests.refuse(call, `switch ${name}`)
    store.tables.accounts.put({ ...me, ...Object.fromEntries(changes) })
  })

  server.on('POST', '/usr/wechat_bind/', 'user', (call) => {
    const openid = call.text('openid')
    const { me } = call
    // A retry after a lost answer.
    if (me.wechatOpenid === openid) return
    const identity = wechatIdentities.get(openid)
    if (!identity) throw new Refusal(Answer.notConfirmed, '微信未确认')
    const holder = accounts.ofWechat(openid)
    if (holder || me.wechatOpenid) throw new Refusal(Answer.notAllowed, '该微信已被绑定')
    // Used up only after the checks: a refused request leaves the identity in place.
    wechatIdentities.remove(openid)
    store.tables.accounts.put({ ...me, wechat: identity.nickname, wechatOpenid: openid })
  })
}
