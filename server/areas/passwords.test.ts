/*
 * Tries the password routes over HTTP against a test server, moving its clock by hand instead of
 * waiting. Within each test the steps build on each other: permits, counted tries and sessions
 * left by one request decide the answer to the next, so their order matters.
 */
import { expect, it } from 'vitest'
import { Answer } from '../../src/agreed/answers.ts'
import { minute } from '../clock.ts'
import { startTestServer, Visitor } from '../testing.ts'

const mobile = '12000000301'

it('resets a password once, for the number that asked, within ten minutes', async () => {
  const { server, address, visitor } = await startTestServer()
  const signedIn = new Visitor(address)
  await signedIn.login('100000301')
  const confirmCode = () => visitor.post('/usr/forget_pwd_2/', { mobile, check_code: '123456' })
  const askPermit = async () => {
    await visitor.post('/usr/forget_pwd_1/', { mobile })
    return (await confirmCode()).code as string
  }
  const reset = async (body: object) =>
    (await visitor.post('/usr/forget_pwd_3/', { mobile, new_pwd_1: 'Neu12345', new_pwd_2: 'Neu12345', ...body })).ret

  const late = await askPermit()
  // A permit lasts ten minutes, and at exactly ten it no longer counts.
  server.clock.advance(10 * minute)
  expect(await reset({ forget: late })).toBe(Answer.expiredCode)
  const forget = await askPermit()
  // Confirming again hands out the same permit, so a retry does not spoil the one that the phone
  // already holds.
  expect((await confirmCode()).code).toBe(forget)
  // Permits are kept by phone number, so another number cannot use this one. Neither this refusal
  // nor the one for the short password uses up the permit, which is why the same one works right
  // after.
  expect(await reset({ forget, mobile: '12000000302' })).toBe(Answer.expiredCode)
  expect(await reset({ forget, new_pwd_1: 'short' })).toBe(Answer.unfitPassword)
  expect(await reset({ forget })).toBe('90')
  expect(await reset({ forget })).toBe(Answer.expiredCode)
  // The reset ended the SMS code along with the permit, so no new permit can be had from it.
  expect((await confirmCode()).ret).toBe(Answer.expiredCode)

  // This visitor signed in before the reset, which ended all sessions of the account.
  expect((await signedIn.post('/usr/change_password/')).ret).toBe(Answer.signedOut)
  expect((await visitor.login('100000301')).ret).toBe(Answer.wrongPassword)
  expect((await visitor.login('100000301', 'Neu12345')).ret).toBe('90')
  expect((await visitor.post('/usr/forget_pwd_1/', { mobile: '13900000000' })).ret).toBe(Answer.unknownMobile)
})

it('changes a password for users who know the old one, and sets a first one without', async () => {
  const { server, visitor } = await startTestServer()
  await visitor.login('100000201')
  const chosen = { new_password1: 'Neu12345', new_password2: 'Neu12345' }
  expect((await visitor.post('/usr/set_password//', { password: 'Neu12345', password2: 'Neu12345' })).ret).toBe(
    Answer.notAllowed,
  )
  const change = async (old_password: string) =>
    (await visitor.post('/usr/change_password/', { old_password, ...chosen })).ret
  expect(await change('')).toBe(Answer.wrongPassword)
  // In parallel: each attempt has to count before its password is checked.
  await Promise.all(Array.from({ length: 9 }, () => change('Quovix2027')))
  // Ten wrong tries came before, one empty and nine in parallel, so even the right password is
  // refused until the clock moves on.
  expect(await change('Quovix2026')).toBe(Answer.tooManyTries)
  server.clock.advance(10 * minute)
  expect(await change('Quovix2026')).toBe('90')
  expect(visitor.cookie).toBe('')

  // A login by SMS code leaves this user without a password, the one case in which setting a first
  // one is allowed.
  const username = '12000000302'
  await visitor.post('/usr/send_sms/', { mobile: username })
  await visitor.post('/usr/login/', { username, status: '1', check_code: '123456' })
  expect((await visitor.post('/usr/set_password//', { password: 'Neu12345', password2: 'Neu12345' })).ret).toBe('90')
  expect((await visitor.login('100000302', 'Neu12345')).data.hpd).toBe('1')
})
