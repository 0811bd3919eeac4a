import { expect, it } from 'vitest'
import { minute } from '../clock.ts'
import { startTestServer } from '../testing.ts'

it('signs in with the own record and out again', async () => {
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

it('refuses whoever does not know number and password', async () => {
  const { visitor } = await startTestServer()
  const login = async (body: object) => (await visitor.post('/usr/login/', body)).ret
  expect(await login({ username: '12000000201', password: 'nope' })).toBe('4006')
  expect(await login({ username: '12000009999', password: 'Quovix2026' })).toBe('4006')
  // 阿澄 has no password yet.
  expect(await login({ username: '12000000302', password: 'Quovix2026' })).toBe('4006')
  expect(await login({ username: '12000000201' })).toBe('4004')
})

it('refuses a banned account, and its open sessions', async () => {
  const { server, visitor } = await startTestServer()
  await visitor.login('100000301')
  const account = server.store.tables.accounts.get('100000301')
  if (account) server.store.tables.accounts.put({ ...account, isBanned: true })
  const [, username = '', token = ''] = /username=(\w+); Token=(\w+)/.exec(visitor.cookie) ?? []
  expect(server.sessions.find(username, token)).toBeUndefined()
  expect((await visitor.login('100000301')).ret).toBe('4005')
})

it('refuses the right password too after ten failures, for ten minutes', async () => {
  const { server, visitor } = await startTestServer()
  for (let count = 0; count < 10; count++) await visitor.login('100000201', 'nope')
  expect((await visitor.login('100000201')).ret).toBe('4006')
  expect((await visitor.login('100000202')).ret).toBe('90')
  server.clock.advance(10 * minute)
  expect((await visitor.login('100000201')).ret).toBe('90')
})
