import { Answer } from '../../src/agreed/answers.ts'
import { type Call, Refusal } from '../call.ts'
import type { LocalServer } from '../LocalServer.ts'
import { applicationDraftId, giveUpApplication } from '../people/giveUpApplication.ts'
import { hashPassword } from '../people/passwordHash.ts'
import { userRecord } from '../records/userRecord.ts'
import { newPassword } from './passwords.ts'

/** Registration, login by code or password, and logout. */
export function signInArea(server: LocalServer) {
  const { accounts, smsCodes, sessions, store } = server

  /** An unknown number gets an account, and only then an invitation counts. */
  const findByCode = (mobile: string, call: Call) => {
    const invitation = call.optionalText('invite_code') ?? ''
    smsCodes.use(call, mobile, 'login', call.text('check_code'))
    const known = accounts.ofMobile(mobile)
    if (known) return known
    return store.inOneGo(() => {
      const newcomer = accounts.open({ mobile })
      accounts.acceptInvitation(newcomer, invitation)
      return newcomer
    })
  }

  server.on('POST', '/usr/send_sms/', 'guest', (call) => smsCodes.send(call, call.text('mobile'), 'login'))

  server.on('POST', '/usr/login/', 'guest', async (call) => {
    const mobile = call.text('username')
    const isByCode = call.optionalText('status') === '1'
    const account = isByCode ? findByCode(mobile, call) : await accounts.ofPassword(call, mobile, call.text('password'))
    return accounts.letIn(account, call)
  })

  const refuseTaken = (mobile: string) => {
    if (accounts.ofMobile(mobile)) throw new Refusal(Answer.mobileTaken, '手机号已注册')
  }

  server.on('POST', '/usr/register_1/', 'guest', (call) => {
    const mobile = call.text('mobile')
    refuseTaken(mobile)
    smsCodes.send(call, mobile, 'registration')
  })

  server.on('POST', '/usr/register_2/', 'guest', async (call) => {
    const mobile = call.text('mobile')
    const chosen = newPassword(call, 'password', 'password2')
    refuseTaken(mobile)
    smsCodes.use(call, mobile, 'registration', call.text('check_code'))
    const password = await hashPassword(chosen)
    // Check again: a login by code may have opened an account meanwhile.
    refuseTaken(mobile)
    return accounts.letIn(accounts.open({ mobile, password }), call)
  })

  server.on('POST', '/usr/logout/', 'guest', (call) => {
    const { account, request, reply } = call
    const application = account && store.tables.drafts.get(applicationDraftId(account.username))
    // The phone drops its uploads at a logout.
    if (application?.session === sessions.idOf(request)) giveUpApplication(server, application)
    sessions.end(request, reply)
  })

  /** The user as of now: phones learn here that an application was approved. Like any request, it renews the session. */
  server.on('POST', '/usr/fresh_login/', 'user', (call) => userRecord(server, call.me, call.me))
}
