import { expect, it, onTestFinished, vi } from 'vitest'
import { Answer } from '../../src/agreed/answers.ts'
import { type WechatUser, wechatUsers } from '../areas/wechatUsers.ts'
import { callers } from '../callers.ts'
import { hour } from '../clock.ts'
import type { LocalServer } from '../LocalServer.ts'
import { lookups, type TableName, tableKeys } from '../tables/tables.ts'
import { startTestServer, Visitor } from '../testing.ts'

/** More bytes than one account may store in an hour. */
const more = 'x'.repeat(21e6)

const inMemory = (Object.keys(tableKeys) as TableName[]).filter((name) => !(name in lookups))

/** Stores that many bytes in a user's name. */
const add = ({ store }: LocalServer, account: string, size: number) =>
  callers.run({ address: '127.0.0.1', name: '', account }, () => {
    const session = { tokenHash: `${account} ${size}`, username: account, lastSeen: 0, more: 'x'.repeat(size) }
    store.tables.sessions.put(session)
  })

it('limits what one caller can add to each table in memory', async () => {
  const { server } = await startTestServer()
  const { tables } = server.store
  const endless = inMemory.filter((name, place) => {
    const table = tables[name] as unknown as { all(): object[]; put(record: object): unknown }
    const [record = { id: 'x', pair: [], pictures: [] }] = table.all()
    try {
      callers.run({ address: String(place), name: '', account: String(place) }, () => {
        table.put({ ...record, more })
      })
      return true
    } catch (error) {
      return (error as { ret?: string }).ret !== Answer.tooManyTries
    }
  })
  expect(endless).toEqual([])
})

it('lets users sign in and write a little while neighbours behind the same address have used up what it may add', async () => {
  const { server, visitor, address } = await startTestServer()
  const mobile = '13900000001'
  const guest = new Visitor(address)
  await guest.post('/usr/send_sms/', { mobile })
  await guest.post('/usr/login/', { username: mobile, status: '1', check_code: '123456' })
  await guest.post('/usr/logout/')
  for (const account of ['1', '2', '3', '4']) add(server, account, 19.9e6)
  expect(() => add(server, '5', 1e6)).toThrow()
  // What a neighbour has written before does not count.
  add(server, '5', 370e3)
  add(server, '5', 45e3)
  expect((await visitor.post('/usr/login/', { username: '12000000301', password: 'Quovix2026' })).ret).toBe('90')
  expect(
    (await visitor.post('/main/feedback/', { appeal_choose: '1', appeal_text: '你好', appeal_mobile: '1' })).ret,
  ).toBe('90')
  // These are stored before the user is signed in.
  await guest.post('/usr/forget_pwd_1/', { mobile })
  const { code: forget } = await guest.post('/usr/forget_pwd_2/', { mobile, check_code: '123456' })
  const chosen = { new_pwd_1: 'Quovix2026', new_pwd_2: 'Quovix2026' }
  expect(await guest.post('/usr/forget_pwd_3/', { mobile, forget, ...chosen })).toEqual({ ret: '90' })
  server.wechatIdentities.put('w', wechatUsers[1] as WechatUser)
  await guest.get('/usr/wechat_register/', { mobile })
  expect((await guest.post('/usr/wechat_register/', { mobile, openid: 'w', check_code: '123456' })).ret).toBe('90')
})

it('limits what one account adds in a day, too, and counts nothing that the hour has refused', async () => {
  const { server } = await startTestServer()
  const start = Date.now()
  const now = vi.spyOn(Date, 'now')
  onTestFinished(() => now.mockRestore())
  const goTo = (hours: number) => now.mockReturnValue(start + hours * hour)
  goTo(0)
  add(server, '1', 19e6)
  expect(() => add(server, '1', 18e6)).toThrow()
  goTo(1.1)
  add(server, '1', 18e6)
  goTo(2.2)
  expect(() => add(server, '1', 4e6)).toThrow()
  goTo(24.1)
  add(server, '1', 4e6)
})

it('limits the length of the articles from one address, which everybody loads, but lets neighbours publish short ones', async () => {
  const { signIn } = await startTestServer()
  const publish = async (username: string, lengths: number[]) => {
    const visitor = await signIn(username)
    const answers: string[] = []
    for (const length of lengths) {
      const body = JSON.stringify([{ content: '西'.repeat(length) }])
      answers.push((await visitor.post('/works/up_article/', { title: String(length), body })).ret)
    }
    return answers
  }
  expect(await publish('100000301', [199_000, 198_000])).toEqual(['90', Answer.tooManyTries])
  expect(await publish('100000201', [197_000])).toEqual(['90'])
  expect(await publish('100000303', [30_000, 10_000])).toEqual([Answer.tooManyTries, '90'])
})
