import type { LocalServer } from '../app.ts'
import { Refusal } from '../call.ts'
import { minute } from '../clock.ts'
import { userRecord } from '../records/userRecord.ts'
import { isPassword } from '../sessions.ts'

const failureWindow = 10 * minute
const allowedFailures = 10

/** Accounts, profiles, follows and the lists of a user. */
export function usrArea(server: LocalServer) {
  const { store, sessions, clock } = server
  const ofMobile = store.tables.accounts.indexBy((account) => account.mobile || undefined)
  /** Times of failed logins, by number. */
  const failures = new Map<string, number[]>()

  const recentFailures = (mobile: string) =>
    (failures.get(mobile) ?? []).filter((time) => clock.now() - time < failureWindow)

  server.everyMinute(() => {
    for (const mobile of failures.keys()) {
      if (recentFailures(mobile).length === 0) failures.delete(mobile)
    }
  })

  server.on('POST', '/usr/login/', 'guest', (call) => {
    const mobile = call.text('username')
    const password = call.text('password')
    const recent = recentFailures(mobile)
    const account = ofMobile(mobile)[0]
    // The right password is no help after too many wrong ones, and an unknown number sounds like a wrong password.
    if (recent.length >= allowedFailures) throw new Refusal('4006', '账号或密码错误')
    if (!account || !isPassword(account, password)) {
      failures.set(mobile, [...recent, clock.now()])
      throw new Refusal('4006', '账号或密码错误')
    }
    if (account.isBanned) throw new Refusal('4005', '账号已封禁')
    failures.delete(mobile)
    sessions.begin(account, call.reply)
    return userRecord(server, account, account)
  })

  server.on('POST', '/usr/logout/', 'guest', (call) => {
    sessions.end(call.request, call.reply)
  })
}
