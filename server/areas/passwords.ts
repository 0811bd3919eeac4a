import { randomBytes } from 'node:crypto'
import { Answer } from '../../src/agreed/answers.ts'
import { isValidPassword } from '../../src/agreed/validation.ts'
import { type Call, Envelope, Refusal } from '../call.ts'
import { countFor } from '../callers.ts'
import { minute } from '../clock.ts'
import type { LocalServer } from '../LocalServer.ts'
import { hashPassword } from '../people/passwordHash.ts'
import { ShortLived } from '../people/shortLived.ts'
import type { Account } from '../tables/people.ts'

/** Reads a new password, which the user types twice. */
export function newPassword(call: Call, first: string, second: string): string {
  const password = call.optionalText(first) ?? ''
  if (!isValidPassword(password) || password !== call.optionalText(second))
    throw new Refusal(Answer.unfitPassword, '新密码错误')
  return password
}

/** Forgotten, first and changed passwords. */
export function passwordArea(server: LocalServer) {
  const { accounts, smsCodes, sessions, store } = server
  /** One-time permits to set a new password, by phone number. */
  const permits = new ShortLived<string>(server, 10 * minute)

  /** Also ends all sessions: others may have known the old password. */
  const setPassword = async (account: Account, chosen: string, { request }: Call) => {
    const { username } = account
    countFor(username)
    const password = await hashPassword(chosen)
    const present = store.tables.accounts.get(username) ?? account
    // Two changes at once: refuse the second, or both would be told that theirs is the new password.
    if (present.password !== account.password) throw new Refusal(Answer.outdated, '密码刚刚已在别处修改')
    store.inOneGo(() => {
      store.tables.accounts.put({ ...present, password })
      sessions.endAll(username, '密码已修改，请重新登录', request)
    })
  }

  server.on('POST', '/usr/forget_pwd_1/', 'guest', (call) => {
    const mobile = call.text('mobile')
    if (!accounts.ofMobile(mobile)) throw new Refusal(Answer.unknownMobile, '该用户未注册')
    smsCodes.send(call, mobile, 'reset')
  })

  server.on('POST', '/usr/forget_pwd_2/', 'guest', (call) => {
    const mobile = call.text('mobile')
    // `check` does not use up the code: the user may come back from the next page, or retry after a lost answer.
    smsCodes.check(call, mobile, 'reset', call.text('check_code'))
    const code = permits.get(mobile) ?? randomBytes(16).toString('hex')
    permits.put(mobile, code)
    return new Envelope({ code })
  })

  server.on('POST', '/usr/forget_pwd_3/', 'guest', async (call) => {
    const mobile = call.text('mobile')
    const code = call.text('forget')
    const password = newPassword(call, 'new_pwd_1', 'new_pwd_2')
    const account = accounts.ofMobile(mobile)
    if (!account || permits.get(mobile) !== code) throw new Refusal(Answer.expiredCode, '重置已过期')
    permits.remove(mobile)
    smsCodes.end(mobile, 'reset')
    await setPassword(account, password, call)
  })

  server.on('POST', '/usr/set_password/', 'user', async (call) => {
    if (call.me.password) throw new Refusal(Answer.notAllowed, '已有密码')
    await setPassword(call.me, newPassword(call, 'password', 'password2'), call)
    sessions.clearCookies(call.reply)
  })

  server.on('POST', '/usr/change_password/', 'user', async (call) => {
    await accounts.ofPassword(call, call.me.mobile, call.optionalText('old_password') ?? '')
    await setPassword(call.me, newPassword(call, 'new_password1', 'new_password2'), call)
    sessions.clearCookies(call.reply)
  })
}
