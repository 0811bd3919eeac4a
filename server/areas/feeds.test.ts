/*
 * Checks the feeds of the home tab, the photographers' ranking, and the likes and follows that
 * show up in them. Each test starts its own server with its seeded data, logs in where a caller
 * matters and compares the answers with one another or with the tables. Where a like or follow is
 * sent without a wanted state, it flips the present one, and several expectations count on that.
 */
import { expect, it } from 'vitest'
import { Answer } from '../../src/agreed/answers.ts'
import { startTestServer, type Visitor } from '../testing.ts'

interface Entry {
  nickname: string
  username: string
}

/**
 * Asks for twenty entries from `begin` on. `query` is spread last, so it can add to the range or
 * override it.
 */
const page = (visitor: Visitor, path: string, begin = 0, query = {}) =>
  visitor.get(path, { range_begin: String(begin), range_end: String(begin + 20), ...query })

it('recommends the entries of others, and shows what the caller likes and follows', async () => {
  const { server, visitor } = await startTestServer()
  await visitor.login('100000201')
  const { data } = await page(visitor, '/main/recommend/')
  const authors = data.map((entry: Entry) => entry.username)
  expect(authors).toHaveLength(20)
  // The feed does let the caller's own articles through, so this also relies on none of them being
  // among the first twenty.
  expect(authors).not.toContain('100000201')

  const [entry] = data
  // The name of the id field depends on the kind of entry, so the first one present is taken.
  const { id } = server.relations.findEntry(entry.works_id ?? entry.article_id ?? entry.story_id ?? entry.spu_id) ?? {}
  const flip = (flag: string) => (flag === '1' ? '0' : '1')
  await visitor.post('/usr/my_focus/', { focus_user: entry.username })
  const { data: like } = await visitor.post('/usr/like_works/', { nid: id, status: entry.type, type: 0 })
  // Fetched again and searched by author, as a like may change an entry's place. Any entry of that
  // author will do, since following concerns the person.
  const changed = (await page(visitor, '/main/recommend/')).data.find(
    (other: Entry) => other.username === entry.username,
  )
  expect(changed.do_focus).toBe(flip(entry.do_focus))
  // The like flips as well: an entry already liked loses one, any other gains one.
  expect(Number(like.content_liked_cnt) - Number(entry.liked_cnt)).toBe(entry.do_thumb_up === '1' ? -1 : 1)
})

it('tells the other user of a like and a follow, not of taking them back', async () => {
  const { server, visitor } = await startTestServer()
  await visitor.login('100000306')
  const { letters } = server.store.tables
  const earlier = letters.size
  const notices = () =>
    letters
      .all()
      .slice(earlier)
      .map(({ owner, msgid }) => `${server.chat.mailboxes.find(owner, msgid)?.frame.ctrl} ${owner}`)
  // Three flips end in the switched-on state, having passed through it twice. Still only one
  // notice of each sort is expected, so the second follow and the second like must stay silent.
  for (const _ of ['there', 'and back', 'there again']) {
    await visitor.post('/usr/my_focus/', { focus_user: '100000305' })
    await visitor.post('/usr/like_works/', { nid: 'w2001', status: '1' })
  }
  const author = server.store.tables.entries.get('w2001')?.author
  expect(notices()).toEqual(['focus 100000305', `like ${author}`])
})

it('sets likes and follows as a phone asks, whatever another phone has done meanwhile', async () => {
  const { visitor } = await startTestServer()
  await visitor.login('100000306')
  const follow = async (focus?: string) =>
    (await visitor.post('/usr/my_focus/', { focus_user: '100000305', focus })).data.do_focus
  const like = async (thumb?: string) =>
    (await visitor.post('/usr/like_works/', { nid: 'w2001', status: '1', thumb })).data.do_thumb_up
  for (const set of [follow, like]) {
    const replies = []
    // Traced: '1' switches on, a second '1' changes nothing, no value flips to '0', '0' changes
    // nothing, and no value flips back to '1'. The first step names its state, so the outcome does
    // not depend on the seed.
    for (const wanted of ['1', '1', undefined, '0', undefined]) replies.push(await set(wanted))
    expect(replies).toEqual(['1', '1', '0', '0', '1'])
  }
})

it("shows an article without pictures with its author's present avatar or, without one, with a banner", async () => {
  const { server, visitor } = await startTestServer()
  const { accounts } = server.store.tables
  const author = accounts.get('100000201')
  if (!author) throw new Error('No author')
  await visitor.login(author.username)
  await visitor.post('/works/up_article/', { title: '早起', body: '[]' })
  await visitor.login('100000306')
  // Asks for the follow by name of the state, so an existing one would not be taken back.
  await visitor.post('/usr/my_focus/', { focus_user: author.username, focus: '1' })
  for (const [photo, cover] of [
    ['files/seed/face-305.jpg', 'files/seed/face-305.jpg'],
    ['', 'files/seed/banner-1.jpg'],
  ] as const) {
    // The avatar changes only after the article was published, so the cover has to be worked out
    // at reading time. A cover stored with the article would fail here.
    accounts.put({ ...author, photo })
    const [newest] = (await page(visitor, '/main/dynamic_range/')).data
    expect(newest).toMatchObject({ title: '早起', imgs: [{ img_url: cover }] })
  }
})

it('refuses guests the feed of followed users, so that the tab offers the login', async () => {
  const { visitor } = await startTestServer()
  const reply = await page(visitor, '/main/dynamic_range/')
  expect(reply.ret).toBe(Answer.gone)
  expect(reply.data).toBeUndefined()
})

it('finds series around a place, the nearest first', async () => {
  const { visitor } = await startTestServer()
  // `location` stands beside `data` in this answer, not inside it, hence the cast.
  const { location } = (await visitor.get('/outside/map/locate/')) as unknown as { location: Record<string, number> }
  const query = { lat: String(location.latitude), lon: String(location.longitude), radius: '50' }
  const { data } = await page(visitor, '/main/around_recommend/', 0, query)
  const distances = data.map((series: { spu_radius: number }) => series.spu_radius)
  expect(distances.length).toBeGreaterThan(2)
  // `toSorted` makes a copy. With `sort` the list would be compared with itself and the check
  // would pass in any order.
  expect(distances).toEqual(distances.toSorted((one: number, other: number) => one - other))
  // The order has just been checked, so the last entry is the farthest, and this one comparison
  // covers them all.
  expect(distances.at(-1)).toBeLessThan(50)
  expect((await page(visitor, '/main/around_recommend/', 0, { ...query, lat: 'undefined' })).ret).toBe(Answer.unfit)
})

it('ranks photographers by category, the caller beside the others', async () => {
  const { visitor } = await startTestServer()
  await visitor.login('100000201')
  const rank = async (category?: string) => {
    const { data, my_rank } = await visitor.get('/main/camerist_rank/', {
      rank_type: '2',
      ...(category && { category }),
    })
    // The caller's own rank comes apart from the list. Merged and sorted, the places must run 1,
    // 2, 3 and so on, which shows that the caller neither shares a place nor leaves a gap.
    const all = my_rank ? [...data, my_rank] : data
    return all.sort((one: { rank_num: number }, other: { rank_num: number }) => one.rank_num - other.rank_num)
  }
  const everybody = await rank()
  expect(everybody.map((entry: { rank_num: number }) => entry.rank_num)).toEqual(
    everybody.map((_: unknown, place: number) => place + 1),
  )
  const pets = await rank('1008')
  expect(pets.length).toBeLessThan(everybody.length)
})
