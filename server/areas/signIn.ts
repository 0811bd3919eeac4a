import type { LocalServer } from '../app.ts'
import { type Call, Refusal } from '../call.ts'
import { minute } from '../clock.ts'
import { hashPassword, isPassword } from '../people/passwordHash.ts'
import { userRecord } from '../records/userRecord.ts'
import { newPassword } from './passwords.ts'

const failureWindow = 10 * minute
const allowedFailures = 10

/** Registration, login by code or password, and logout. */
export function signInArea(server: LocalServer) {
  const { accounts, smsCodes, sessions, clock, store } = server
  /** Times of failed logins, by number. */
  const failures = new Map<string, number[]>()

  const recentFailures = (mobile: string) =>
    (failures.get(mobile) ?? []).filter((time) => clock.now() - time < failureWindow)

  server.errands.everyMinute(() => {
    for (const mobile of failures.keys()) {
      if (recentFailures(mobile).length === 0) failures.delete(mobile)
    }
  })

  const findByPassword = async (mobile: string, password: string) => {
    const recent = recentFailures(mobile)
    // An unknown number sounds like a wrong password.
    const refusal = new Refusal('4006', '账号或密码错误')
    // The right password is no help after too many wrong ones.
    if (recent.length >= allowedFailures) throw refusal
    // Counted before it is known to be one: else many tries at a time would all be free.
    failures.set(mobile, [...recent, clock.now()])
    const asked = accounts.ofMobile(mobile)
    const isRight = asked && (await isPassword(asked, password))
    // It may have got a new password meanwhile.
    const account = accounts.ofMobile(mobile)
    if (!isRight || account?.password !== asked.password) throw refusal
    failures.delete(mobile)
    return account
  }

  /** An unknown number gets an account, and only then an invitation counts. */
  const findByCode = (mobile: string, call: Call) => {
    const invitation = call.optionalText('invite_code') ?? ''
    smsCodes.use(mobile, 'login', call.text('check_code'))
    const known = accounts.ofMobile(mobile)
    if (known) return known
    return store.inOneGo(() => {
      const newcomer = accounts.open({ mobile })
      accounts.acceptInvitation(newcomer, invitation)
      return newcomer
    })
  }

  server.on('POST', '/usr/send_sms/', 'guest', (call) => smsCodes.send(call.text('mobile'), 'login'))

  server.on('POST', '/usr/login/', 'guest', async (call) => {
    const mobile = call.text('username')
    const isByCode = call.optionalText('status') === '1'
    const account = isByCode ? findByCode(mobile, call) : await findByPassword(mobile, call.text('password'))
    return accounts.letIn(account, call)
  })

  const refuseTaken = (mobile: string) => {
    if (accounts.ofMobile(mobile)) throw new Refusal('4008', '手机号已注册')
  }

  server.on('POST', '/usr/register_1/', 'guest', (call) => {
    const mobile = call.text('mobile')
    refuseTaken(mobile)
    smsCodes.send(mobile, 'registration')
  })

  server.on('POST', '/usr/register_2/', 'guest', async (call) => {
    const mobile = call.text('mobile')
    const chosen = newPassword(call, 'password', 'password2')
    refuseTaken(mobile)
    smsCodes.use(mobile, 'registration', call.text('check_code'))
    const password = await hashPassword(chosen)
    // A login by code may have opened one meanwhile.
    refuseTaken(mobile)
    return accounts.letIn(accounts.open({ mobile, password }), call)
  })

  server.on('POST', '/usr/logout/', 'guest', (call) => {
    sessions.end(call.request, call.reply)
  })

  /** Who a user is by now: an approved photographer hears it here. The request itself has renewed his session. */
  server.on('POST', '/usr/fresh_login/', 'user', (call) => userRecord(server, call.me, call.me))
}
