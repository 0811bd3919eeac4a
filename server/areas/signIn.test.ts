import { describe, expect, it } from 'vitest'
import { Answer } from '../../src/agreed/answers.ts'
import { minute } from '../clock.ts'
import { startTestServer } from '../testing.ts'

it('answers a login with the user record, and ends the session at logout', async () => {
  const { server, visitor } = await startTestServer()
  const reply = await visitor.login('100000201')
  expect(reply).toMatchObject({
    ret: '90',
    data: { username: '100000201', nickname: '林见鹿', mobile: '12000000201', hpd: '1', birth: '1993年05月20日' },
  })
  expect(reply.data.score).toBeGreaterThan(4)
  expect(Number(reply.data.liked_cnt)).toBeGreaterThan(500)
  expect(visitor.cookie).toMatch(/^username=100000201; Token=[0-9a-f]{64}$/)
  await visitor.post('/usr/logout/')
  expect([visitor.cookie, server.store.tables.sessions.size]).toEqual(['', 0])
})

it('treats a page that still shows another user as a guest, who cannot end the login', async () => {
  const { signIn } = await startTestServer()
  const visitor = await signIn('100000201')
  const ask = async (path: string, headers: HeadersInit) =>
    (await visitor.fetch(path, { method: 'POST', headers: { cookie: visitor.cookie, ...headers } })).json()
  expect(await ask('/usr/fresh_login/', { speaker: '100000301' })).toMatchObject({ ret: Answer.signedOut })
  await ask('/usr/logout/', { speaker: '100000301' })
  expect(await ask('/usr/fresh_login/', { speaker: '100000201' })).toMatchObject({ ret: Answer.done })
})

it('refuses an unknown number like a wrong password', async () => {
  const { visitor } = await startTestServer()
  const login = async (body: object) => (await visitor.post('/usr/login/', body)).ret
  expect(await login({ username: '12000000201', password: 'nope' })).toBe(Answer.wrongPassword)
  expect(await login({ username: '12000009999', password: 'Quovix2026' })).toBe(Answer.wrongPassword)
  // 阿澄 has no password yet.
  expect(await login({ username: '12000000302', password: 'Quovix2026' })).toBe(Answer.wrongPassword)
  expect(await login({ username: '12000000201' })).toBe(Answer.unfit)
})

it('refuses a banned account, and its open sessions', async () => {
  const { server, visitor } = await startTestServer()
  await visitor.login('100000301')
  const account = server.store.tables.accounts.get('100000301')
  if (account) server.store.tables.accounts.put({ ...account, isBanned: true })
  const [, username = '', token = ''] = /username=(\w+); Token=(\w+)/.exec(visitor.cookie) ?? []
  expect(server.sessions.find(username, token)).toBeUndefined()
  expect((await visitor.login('100000301')).ret).toBe(Answer.noSuchUser)
})

const mobile = '13912345678'
const code = '123456'

describe('a code', () => {
  const logIn = { username: mobile, status: '1', check_code: code }
  const start = async () => {
    const { server, visitor } = await startTestServer()
    await visitor.post('/usr/send_sms/', { mobile })
    const answer = async (body: object = {}) => (await visitor.post('/usr/login/', { ...logIn, ...body })).ret
    return { server, visitor, answer }
  }

  it('is good for one login, which opens an account for a new number', async () => {
    const { visitor, answer } = await start()
    expect(await visitor.post('/usr/login/', logIn)).toMatchObject({
      ret: '90',
      data: { username: '100001001', nickname: '用户5678', mobile, hpd: '0' },
    })
    expect(await answer()).toBe(Answer.expiredCode)
  })

  it('is valid for its own number and purpose, and for five minutes', async () => {
    const { server, visitor, answer } = await start()
    expect(await answer({ username: '13912345679' })).toBe(Answer.expiredCode)
    const passwords = { password: 'Quovix2026', password2: 'Quovix2026' }
    expect((await visitor.post('/usr/register_2/', { mobile, check_code: code, ...passwords })).ret).toBe(
      Answer.expiredCode,
    )
    server.clock.advance(5 * minute)
    expect(await answer()).toBe(Answer.expiredCode)
  })

  it('is sent again only after a minute, and stays valid after wrong tries', async () => {
    const { server, visitor, answer } = await start()
    for (let count = 0; count < 9; count++) expect(await answer({ check_code: '000000' })).toBe(Answer.wrongCode)
    expect((await visitor.post('/usr/send_sms/', { mobile })).ret).toBe('90')
    expect(server.smsCodes.messages).toHaveLength(1)
    server.clock.advance(minute)
    await visitor.post('/usr/send_sms/', { mobile })
    expect(server.smsCodes.messages).toHaveLength(2)
    expect(await answer()).toBe('90')
  })
})

it('registers a new number, and does not use up its code for a refused password', async () => {
  const { visitor } = await startTestServer()
  expect((await visitor.post('/usr/register_1/', { mobile: '12000000301' })).ret).toBe(Answer.mobileTaken)
  expect((await visitor.post('/usr/register_1/', { mobile: '555' })).ret).toBe(Answer.notAMobile)
  await visitor.post('/usr/register_1/', { mobile })
  const register = (password: string, password2 = password) =>
    visitor.post('/usr/register_2/', { mobile, check_code: code, password, password2 })
  expect((await register('quovix2026')).ret).toBe(Answer.unfitPassword)
  expect((await register('Quovix2026', 'Quovix2027')).ret).toBe(Answer.unfitPassword)
  expect(await register('Quovix2026')).toMatchObject({ ret: '90', data: { mobile, hpd: '1' } })
  expect((await register('Quovix2026')).ret).toBe(Answer.mobileTaken)
})

it('counts an invitation once, and only for newcomers', async () => {
  const { server, visitor } = await startTestServer()
  await visitor.post('/usr/send_sms/', { mobile })
  await visitor.post('/usr/login/', { username: mobile, status: '1', check_code: code, invite_code: 'k2m9xr' })
  expect(server.accounts.ofMobile(mobile)?.invitedWith).toBe('K2M9XR')
  const invite = async () => (await visitor.post('/activity/register_code_v1/', { invite_code: 'P7H3QD' })).ret
  expect(await invite()).toBe(Answer.notAllowed)
  await visitor.login('100000304')
  expect(await invite()).toBe(Answer.notAllowed)
})
