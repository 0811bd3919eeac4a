/*
 * Checks the demo past from the outside: each test starts a server, logs a visitor in and opens a
 * phone on the server's address. The first looks at the stored messages, the group and the
 * friends, the second at the answers of the official account.
 */
import { expect, it } from 'vitest'
import { TestPhone } from '../chat/testPhone.ts'
import { startTestServer } from '../testing.ts'

it('fills a new phone: talks with pictures, cards, a group, friends and notices', async () => {
  const { server, address, visitor } = await startTestServer()
  await visitor.login('100000301')
  const phone = await TestPhone.open(address, visitor)
  const { msgs } = await phone.ask({ cmd: 'offline' })
  const count = (fits: (frame: Record<string, unknown>) => unknown) => msgs.filter(fits).length
  expect(count(({ msgtype, from }) => msgtype === '1' && from === '100000201')).toBeGreaterThan(8)
  // A JPEG file begins with the bytes ff d8 ff, here one character per byte.
  expect(count(({ msgtype, data }) => msgtype === '2' && String(data).startsWith('\xff\xd8\xff'))).toBeGreaterThan(2)
  expect(count(({ ctrl }) => ['like', 'focus', 'comment', 'at'].includes(String(ctrl)))).toBeGreaterThan(9)
  expect(count(({ msgtype }) => msgtype === '9')).toBeGreaterThan(4)
  // The times are sent as text in seconds, hence the division of the clock by 1000 below.
  const times = msgs.map(({ send_tm }: { send_tm: string }) => Number(send_tm))
  expect(times).toEqual(times.toSorted((one: number, other: number) => one - other))
  expect(times.at(-1)).toBeLessThan(server.clock.now() / 1000)

  const { gall } = await phone.ask({ cmd: 'lista' })
  expect(gall).toMatchObject([{ roles: { role3: '100000209' }, members: [{}, {}, {}] }])
  const { friends } = await phone.ask({ cmd: 'listf_ex' })
  const relationTo = (name: string) =>
    friends.find(({ username }: { username: string }) => username === name)?.relation & 3
  // The last of the three has asked without being asked back, so its two lowest bits give 2
  // instead of 3.
  expect(['100000302', '100000303', '100000304'].map(relationTo)).toEqual([3, 3, 2])
})

it('answers a user who writes to the official account', async () => {
  const { address, visitor } = await startTestServer()
  await visitor.login('100000306')
  const phone = await TestPhone.open(address, visitor)
  const kinds = []
  for (const data of ['你好', '有样片吗', '谢谢']) {
    await phone.ask({ cmd: 'one', to: '100000120', msgtype: '1', data })
    const earlier = phone.frames.length
    const answer = await phone.next(({ from }) => from === '100000120', earlier)
    kinds.push(answer.msgtype)
  }
  // The kinds are in the order of the questions, as each answer is awaited before the next
  // question goes out.
  expect(kinds).toEqual(['1', '2', '10'])
})
