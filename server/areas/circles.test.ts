/*
 * Checks circles, the groups of entries that share a tag: joining them, founding them by
 * publishing, finding them by name, and paging through their entries. Most checks go through the
 * web routes as an app would use them. Others call `publishEntry` or `server.circles` directly, to
 * make many entries quickly or to compare two ways of counting. Each test starts a server of its
 * own, so the counts of one do not disturb another.
 */
import { expect, it } from 'vitest'
import { Answer } from '../../src/agreed/answers.ts'
import { day } from '../clock.ts'
import { publishEntry } from '../entries/publishEntry.ts'
import type { Work } from '../tables/entries.ts'
import { startTestServer, type Visitor } from '../testing.ts'

const names = async (visitor: Visitor, path: string, query = {}): Promise<string[]> =>
  (await visitor.get(path, query)).data.map((circle: { circle_name: string }) => circle.circle_name)

it('shows a membership in every later reply, however often it is asked for', async () => {
  const { visitor } = await startTestServer()
  await visitor.login('100000306')
  const circle = async () => (await visitor.get('/works/one_circle_base/', { circle_name: '星空' })).data[0]
  const before = Number((await circle()).num)
  // Each step is sent twice. Joining again must not raise the number to `before + 2`, nor leaving
  // again lower it below `before`.
  for (const [focus, members] of [
    ['1', before + 1],
    ['1', before + 1],
    ['0', before],
    ['0', before],
  ] as const) {
    expect((await visitor.post('/works/circles_base/', { tag: '星空', focus })).ret).toBe('90')
    expect(await circle()).toMatchObject({ in_circles: focus, num: String(members) })
    expect((await names(visitor, '/works/focus_circles/')).includes('星空')).toBe(focus === '1')
    expect((await names(visitor, '/works/unfocus_circles/')).includes('星空')).toBe(focus === '0')
  }
  expect((await visitor.post('/works/circles_base/', { tag: '没有', focus: '1' })).ret).toBe(Answer.gone)
})

it('founds circles only from entries with pictures, and at most fifty a day for each author', async () => {
  const { server, visitor } = await startTestServer()
  await visitor.login('100000201')
  const works = server.relations.entriesOf('100000201').filter((entry) => entry.kind === 'work')
  const publish = (tags: string[]) => {
    // The author's first work is the model. Its id, its deletion mark and its time are left out,
    // so that each copy is published as a new entry.
    const { id, isDeleted, publishedAt, ...work } = works[0] as Work
    return publishEntry<'work'>(server, { ...work, text: tags.join(), tags })
  }
  // Ten new names for each turn, such as 新0-0 to 新0-9.
  const tagsOf = (turn: number) => Array.from({ length: 10 }, (_, index) => `新${turn}-${index}`)
  const { circles } = server
  await visitor.post('/works/up_saysome/', { text: '只有文字', tags: ['文字'] })
  // Six turns bring sixty names. 新4-9 is the fiftieth and still founds a circle; 新5-0 is the
  // fifty-first and does not.
  for (let turn = 0; turn < 6; turn++) publish(tagsOf(turn))
  expect(['文字', '新0-0', '新4-9', '新5-0'].map((name) => circles.named(name) !== undefined)).toEqual([
    false,
    true,
    true,
    false,
  ])
  server.clock.advance(day)
  // The same tag founds its circle on the next day, so a name that was turned down is not lost for
  // good.
  publish(['新5-0'])
  expect(circles.named('新5-0')).toBeDefined()
})

it('finds one circle by its name, and others by a part of it', async () => {
  const { visitor } = await startTestServer()
  const find = (circle_name: string, range_end: string) =>
    names(visitor, '/works/one_circle_base/', { circle_name, range_begin: '0', range_end })
  // The end of the range decides the kind of search: with '10' only the complete name matches,
  // with '20' a part is enough.
  expect(await find('日', '10')).toEqual([])
  expect(await find('日', '20')).toEqual(['日系'])
  expect(await find('日系', '10')).toEqual(['日系'])
  // The full stop at the end does not prevent the match.
  expect(await find('日系。', '20')).toEqual(['日系'])
  // A word that the app suggests.
  expect((await find('写真', '20')).length).toBeGreaterThan(0)
})

it('brings the entries of a circle without gaps or doubles', async () => {
  const { visitor } = await startTestServer()
  const ids: string[] = []
  for (const begin of [0, 21, 41, 61]) {
    // Both ends of a range are included: 0 to 20, then 21 to 40, 41 to 60 and 61 to 80. The first
    // page therefore has 21 places and the others 20.
    const range = { range_begin: String(begin), range_end: String(begin === 0 ? 20 : begin + 19) }
    const { data } = await visitor.get('/works/circles/', { tag: '西湖', status: '1', ...range })
    // The name of the id field depends on the kind of entry.
    ids.push(...data.map((entry: Record<string, string>) => entry.works_id ?? entry.story_id ?? entry.article_id))
  }
  const [circle] = (await visitor.get('/works/one_circle_base/', { circle_name: '西湖' })).data
  // Makes sure that the circle is too large for one page, or the checks for gaps and doubles would
  // prove little.
  expect(ids.length).toBeGreaterThan(40)
  expect(ids).toHaveLength(Number(circle.count))
  expect(new Set(ids).size).toBe(ids.length)
})

it('gives each circle a cover of its own, as long as there are enough pictures', async () => {
  const { server, visitor } = await startTestServer()
  // 星空 has no entries. Now it shares all works of 人像, among them the cover of that circle.
  for (const entry of server.circles.entriesIn('人像')) {
    // Both circles now have the same works to choose from, so the second must pass over a picture
    // that the first has taken.
    if (entry.kind === 'work') server.store.tables.entries.put({ ...entry, tags: [...entry.tags, '星空'] })
  }
  const { data } = await visitor.get('/works/circles_base/', { range_begin: '0', range_end: '50' })
  const pictures = data.map(({ imgs }: { imgs: { img_url: string }[] }) => imgs[0]?.img_url)
  expect(pictures).toHaveLength(24)
  expect(new Set(pictures).size).toBe(pictures.length)
  // Within one circle, too, the five pictures must differ.
  const row = data[0].imgs.map(({ img_url }: { img_url: string }) => img_url)
  expect([row.length, new Set(row).size]).toEqual([5, 5])
})

it('counts as many entries in a circle as it shows, also after a ban, and when one side alone has rated', async () => {
  const { server, visitor } = await startTestServer()
  await visitor.login('100000120')
  const { circles } = server
  const all = server.store.tables.circles.all()
  // `figures()` is called anew for each count, so that the numbers come from the present state and
  // not from before the ban.
  const counts = () => all.map(circles.figures()).map(({ entries }) => entries)
  const shown = () => all.map(({ name }) => circles.entriesIn(name).length)
  const before = counts()
  expect(before).toEqual(shown())
  await visitor.send('DELETE', '/works/violation_delete/', { vio_type: 'user', user_id: '100000202' })
  expect(counts()).toEqual(shown())
  // Without this the test would also pass if the ban had hidden no entry at all.
  expect(counts()).not.toEqual(before)
  // Only the clock moves here. The numbers and the lists must also agree on what changes through
  // time alone.
  server.clock.advance(20 * day)
  expect(counts()).toEqual(shown())
})
