/*
 * Checks the options of the series editor and the display of single entries through real requests
 * to a test server. The display tests go from finding an entry by its id, through what depends on
 * the caller, to the refusals. Where a state cannot be had from the seed data, a test writes it
 * straight into the store's tables.
 */
import { expect, it } from 'vitest'
import { Answer } from '../../src/agreed/answers.ts'
import type { LocalServer } from '../LocalServer.ts'
import { startTestServer } from '../testing.ts'

it('sends the options of series only to phones that lack them', async () => {
  const { visitor } = await startTestServer()
  const fresh = await visitor.get('/works/series_settings/', { status: '0' })
  expect(fresh.data.category.data['1001']).toBe('个人写真')
  // With the current status sent back, the reply has no `data`, which tells the phone to keep the
  // options it has.
  expect(await visitor.get('/works/series_settings/', { status: String(fresh.status) })).toEqual({
    ret: '90',
    status: fresh.status,
  })
})

it('shows an entry by its id, whatever kind is named', async () => {
  const { visitor } = await startTestServer()
  // One `nid_type` goes with all the ids below, yet the types in the replies differ: the id
  // decides.
  const show = async (nid: string) => (await visitor.get('/works/independent_display/', { nid, nid_type: '2' })).data
  // Asks for at least one picture whose width is digits in a string, not a number; other pictures
  // are not looked at.
  const sized = [expect.objectContaining({ width: expect.stringMatching(/^\d+$/) })]
  const imgs = expect.arrayContaining(sized)
  const series = {
    type: '5',
    spu_id: 's1007',
    style: '["2001","2004"]',
    package_num: '3',
    text: '自然光，胶片色，不摆拍。',
  }
  expect(await show('s1007')).toMatchObject({ ...series, imgs })
  expect(await show('a4006')).toMatchObject({ type: '3', article_id: 'a4006', nickname: '沈知夏', imgs })
  expect(await show('c12')).toMatchObject({ type: '6', circle_name: '日系', in_circles: '0', imgs })
  expect(await show('w2001')).toMatchObject({ type: '1', works_id: 'w2001', works_type: '0', is_deleted: '0', imgs })
  expect(await show('t5001')).toMatchObject({ type: '4', rank_num: expect.any(Number), spu_limit: {}, imgs })
})

it('finds the story of a customer by its series', async () => {
  const { visitor } = await startTestServer()
  // The id is that of a series, which the test above gets as type '5'. With this `nid_type` and a
  // customer named, it leads to that customer's story instead, of type '4'.
  const query = { nid: 's1007', nid_type: '4', to_username: '100000304' }
  expect((await visitor.get('/works/independent_display/', query)).data).toMatchObject({
    type: '4',
    username: '100000304',
    spu_id: 's1007',
  })
})

it('shows what the caller likes and follows', async () => {
  const { server, visitor } = await startTestServer()
  // Stored before anyone logs in: the guest must still see '0', as the flag tells what the caller
  // likes, not whether anybody does.
  server.store.tables.likes.put({ username: '100000306', target: 'w2001', at: 0 })
  const flags = async () => (await visitor.get('/works/independent_display/', { nid: 'w2001' })).data.do_thumb_up
  expect(await flags()).toBe('0')
  await visitor.login('100000306')
  expect(await flags()).toBe('1')
})

it('refuses what is gone, without data', async () => {
  const { server, visitor } = await startTestServer()
  const show = (nid: string) => visitor.get('/works/independent_display/', { nid })
  // Compared with `toEqual`, so a refusal that carried `data` as well would fail.
  const refusal = (ret: string) => ({ ret, errmsg: expect.any(String) })
  expect(await show('w9999')).toEqual(refusal(Answer.gone))
  // The row stays in the table with a mark, so this takes another path than the unknown id above,
  // to the same answer.
  removeEntry(server, 'w2001')
  expect(await show('w2001')).toEqual(refusal(Answer.gone))
  removeEntry(server, 's1007')
  expect(await show('s1007')).toEqual(refusal(Answer.seriesDeleted))
  // The entry itself is left as it was; its author's ban is enough to hide it.
  banAuthor(server, 'w2002')
  expect(await show('w2002')).toEqual(refusal(Answer.gone))
})

/**
 * Puts a changed copy in place of the row, under the same id. An unknown id changes nothing.
 */
function removeEntry({ store }: LocalServer, id: string) {
  const entry = store.tables.entries.get(id)
  if (entry) store.tables.entries.put({ ...entry, isDeleted: true })
}

function banAuthor({ store }: LocalServer, id: string) {
  const author = store.tables.accounts.get(store.tables.entries.get(id)?.author ?? '')
  if (author) store.tables.accounts.put({ ...author, isBanned: true })
}
