/*
 * Follows two users from request to friendship and back, and checks who can be found by a search
 * or offered for a team. `start` opens a phone for each of them, and `relations` asks both phones
 * for their lists, since the two sides can see the same tie differently. Limits over time are
 * tested by moving the server's clock.
 */
import { expect, it } from 'vitest'
import { Answer } from '../../src/agreed/answers.ts'
import { TestPhone } from '../chat/testPhone.ts'
import { hour } from '../clock.ts'
import { startTestServer, Visitor } from '../testing.ts'

const sugar = '100000304'
const square = '100000306'

async function start() {
  const { server, address } = await startTestServer()
  const phoneOf = async (username: string) => {
    // Each user has a browser of their own, so both stay signed in side by side.
    const browser = new Visitor(address)
    await browser.login(username)
    return TestPhone.open(address, browser)
  }
  const [asker, asked] = await Promise.all([phoneOf(sugar), phoneOf(square)])
  const relation = async (phone: TestPhone, other: string) => {
    const { friends } = await phone.ask({ cmd: 'listf_ex' })
    // Undefined when the other user is not in the list at all.
    return friends.find(({ username }: { username: string }) => username === other)?.relation
  }
  const relations = async () => [await relation(asker, square), await relation(asked, sugar)]
  return { server, asker, asked, relations }
}

it('makes friends of two users who both agree, and still lists them when the friendship has ended', async () => {
  const { server, asker, asked, relations } = await start()
  // Removes a follow that the store starts with, so that neither user is in the other's list at
  // first.
  server.store.tables.follows.remove(`${sugar} ${square}`)
  expect(await relations()).toEqual([undefined, undefined])
  expect((await asked.ask({ cmd: 'acceptf', to: sugar })).ctrl).toBe('err')

  // The second request replaces the first, with its own greeting.
  for (const data of ['我是唐果', '在吗']) await asker.ask({ cmd: 'askf', to: square, msgtype: '1', data })
  const request = await asked.next(({ data }) => data === '在吗')
  expect(request).toMatchObject({ ctrl: 'askf', from: sugar, friend: { nickname: '唐果' } })
  // The asker sees 1 and the one who is asked sees 2.
  expect(await relations()).toEqual([1, 2])
  const { msgs } = await asked.ask({ cmd: 'offline' })
  expect(msgs).toEqual([])

  expect((await asked.ask({ cmd: 'acceptf', to: sugar, msgid: request.msgid })).ctrl).toBe('ack')
  expect(await asker.next(({ ctrl }) => ctrl === 'acceptf')).toMatchObject({ from: square, to: sugar })
  expect(await relations()).toEqual([3, 3])
  expect((await asker.ask({ cmd: 'listf' })).friends).toMatchObject([{ username: square, relation: 3 }])
  // The answer repeats the name of the command, as the handler returns an empty object and not
  // 'ack'.
  expect((await asker.ask({ cmd: 'deletef', to: square })).ctrl).toBe('deletef')
  // 32 stays for two users who have met, so they remain in each other's lists.
  expect(await relations()).toEqual([32, 32])

  // Each asks the other, so they are friends without an 'acceptf'. The result 35 is the 32 from
  // before together with the 3 of friends.
  await asker.ask({ cmd: 'askf', to: square })
  await asked.ask({ cmd: 'askf', to: sugar })
  expect(await relations()).toEqual([35, 35])
})

it('finds users by their complete phone number or user name', async () => {
  const { server, asker } = await start()
  const search = async (data: string) => (await asker.ask({ cmd: 'search', data })).user.nickname
  expect(await search('12000000306')).toBe('方圆')
  expect(await search(square)).toBe('方圆')
  // The first has ten digits, one too few for a phone number, and is looked up as a user name. The
  // last is the searching user, who is not shown to themselves.
  for (const nobody of ['1200000030', '', sugar]) expect(await search(nobody)).toBeUndefined()
  const account = server.store.tables.accounts.get(square)
  server.store.tables.accounts.put({ ...account, isBanned: true } as NonNullable<typeof account>)
  expect(await search(square)).toBeUndefined()
})

it('limits searches by phone number', async () => {
  const { server, asker, asked } = await start()
  const search = (phone: TestPhone, data: string) => phone.ask({ cmd: 'search', data })
  // Adding 10 keeps the ending at two digits, from 10 to 39, so each number has the eleven digits
  // that make it count. Numbers that belong to nobody use up the limit as well.
  for (let number = 0; number < 30; number++) await search(asker, `138000000${number + 10}`)
  expect((await search(asker, '12000000201')).ctrl).toBe('err')
  // User names are not limited, and another user's searches have a count of their own.
  expect((await search(asker, '100000201')).user.nickname).toBe('林见鹿')
  expect((await search(asked, '12000000201')).user.nickname).toBe('林见鹿')
  server.clock.advance(hour)
  expect((await search(asker, '12000000201')).user.nickname).toBe('林见鹿')
})

it('offers a photographer only friends for the team of an order', async () => {
  const { visitor } = await startTestServer()
  await visitor.login('100000201')
  const { data } = await visitor.get('/orders/add_group_members/', { range_begin: '0', range_end: '20' })
  // The order is that of Chinese collation by sound: bái, hé, zhōu.
  expect(data.map(({ nickname }: { nickname: string }) => nickname)).toEqual(['白露', '何川', '周野'])
  expect(data[0]).toMatchObject({ username: '100000209', photo: expect.any(String), can_at: '1' })
  await visitor.login('100000301')
  expect(await visitor.get('/orders/add_group_members/')).toMatchObject({ ret: Answer.notAllowed })
})
