import sharp from 'sharp'
import { expect, it } from 'vitest'
import { Answer } from '../../src/agreed/answers.ts'
import { day, hour, midnightBefore } from '../clock.ts'
import { bookShoot } from '../orders/bookShoot.ts'
import type { Booking } from '../tables/orders.ts'
import type { Series } from '../tables/series.ts'
import { startTestServer } from '../testing.ts'

const deer = '100000201'

async function start() {
  const { server, signIn } = await startTestServer()
  const writer = await signIn(deer)
  const send = async (path: string, method: string, task: string, body: object | FormData) => {
    const isForm = body instanceof FormData
    const headers = { 'Upload-Task': task, ...(isForm ? {} : { 'content-type': 'application/json' }) }
    const answer = await writer.fetch(path, { method, headers, body: isForm ? body : JSON.stringify(body) })
    return (await answer.json()) as { ret: string; data: string; errmsg?: string }
  }
  const sendPhoto = async (path: string, spu_id: string, color: string, key_name = 'desc', task = '') => {
    const bytes = await sharp({ create: { width: 9, height: 9, channels: 3, background: color } })
      .jpeg()
      .toBuffer()
    const form = new FormData()
    for (const [key, value] of Object.entries({ key_name, spu_id })) form.append(key, value)
    form.append('image', new Blob([new Uint8Array(bytes)]), `${color}.jpg`)
    return send(path, 'POST', task, form)
  }
  const find = (id: string) => server.store.tables.entries.get(id) as Series
  const names = (id: string) => find(id).sections.desc.map(({ name }) => name)
  return { server, signIn, writer, send, sendPhoto, find, names }
}

const form = (spu_id: string) => ({
  spu_id,
  title: '西湖晨雾',
  category: '1001',
  style: ['2001', '9999'],
  publish_type: 'publish',
  workdays: [0, 1, 2, 3, 4, 5, 6],
  packages: [{ package_title: '轻写真', basic_price: '399.5', shoot_hour: '2', shoot_day: '' }],
})

it('publishes a new series once, as it was last written, however often it is sent', async () => {
  const { server, writer, send, sendPhoto, find, names } = await start()
  const { spu_id } = await writer.get('/works/up_series')
  const id = String(spu_id)
  const { data: red } = await sendPhoto('/works/drafts_series_img/', id, 'red')
  expect((await sendPhoto('/works/drafts_series_img/', id, 'red')).data).toBe(red)
  const letters = server.store.tables.letters.size
  expect((await send('/works/up_series/', 'POST', '', form(id))).ret).toBe('90')
  const told = server.store.tables.letters.size - letters
  // An order shows its first picture, which has to stay.
  const { bookings } = server.store.tables
  bookings.put({ ...(bookings.all()[0] as Booking), orderId: 'other', cover: find(id).sections.desc })
  await sendPhoto('/works/drafts_series_img/', id, 'blue')
  await writer.fetch('/works/drafts_series_img/', {
    method: 'DELETE',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ key_name: 'desc', spu_id: id, img_url: red }),
  })
  expect((await send('/works/up_series/', 'POST', '', { ...form(id), title: '西湖晚霞' })).ret).toBe('90')
  expect([names(id), find(id).form.title, find(id).form.style]).toEqual([['blue.jpg'], '西湖晚霞', ['2001']])
  expect(server.store.tables.letters.size - letters).toBe(told)
  expect((await writer.fetch(`/${red}`)).status).toBe(200)
  // A new series on another phone leaves this draft alone.
  const other = await writer.get('/works/up_series')
  expect(other.spu_id).not.toBe(id)
  expect((await writer.get('/works/drafts_series_img/', { spu_id: id })).data.ser_desc_img).toHaveLength(1)
})

it('shows nothing of an edit before it is saved, and leaves copies and their source alone', async () => {
  const { server, writer, send, sendPhoto, find, names } = await start()
  const { spu_id } = await writer.get('/works/up_series')
  const id = String(spu_id)
  for (const color of ['red', 'green']) await sendPhoto('/works/drafts_series_img/', id, color)
  await send('/works/up_series/', 'POST', '', form(id))
  const [red] = find(id).sections.desc
  const remove = { key_name: 'desc', spu_id: id, img_url_list: [red?.url] }

  await sendPhoto('/works/edit_series_img/', id, 'grey', 'desc', 'given up')
  await sendPhoto('/works/edit_series_img/', id, 'blue', 'desc', 'sent')
  await send('/works/edit_series_img/', 'DELETE', 'sent', remove)
  expect(names(id)).toEqual(['red.jpg', 'green.jpg'])

  const copy = String((await writer.get('/works/up_copy_series/')).spu_id)
  const copied = { ...form(id), spu_id: copy, old_spu_id: id }
  await send('/works/copy_series_img/', 'DELETE', '', { ...remove, spu_id: copy })
  expect((await send('/works/up_copy_series/', 'POST', '', copied)).ret).toBe('90')
  expect((await send('/works/up_copy_series/', 'POST', '', copied)).ret).toBe('90')
  expect([names(id), names(copy)]).toEqual([['red.jpg', 'green.jpg'], ['green.jpg']])

  const edited = { ...find(id).form, spu_id: id }
  expect((await send('/works/up_series/', 'PUT', 'sent', edited)).ret).toBe('90')
  expect([names(id), names(copy)]).toEqual([['green.jpg', 'blue.jpg'], ['green.jpg']])

  for (const is_online of ['1', '1']) await writer.post('/usr/series_show/', { spu_id: id, is_online })
  expect(find(id).isOnSale).toBe(false)
  expect((await send('/works/up_series/', 'DELETE', '', { spu_id: id })).ret).toBe('90')
  expect((await writer.get('/works/series/', { spu_id: id })).ret).toBe(Answer.seriesDeleted)
  expect(server.store.tables.entries.get(copy)?.isDeleted).toBe(false)
})

it('keeps the answers of a series, and of its copies, that the settings no longer offer, but takes no others', async () => {
  const { server, writer, send, find } = await start()
  const id = server.relations.entriesOf(deer).find((entry) => entry.kind === 'series')?.id ?? ''
  server.store.tables.entries.put({ ...find(id), form: { ...find(id).form, category: '1999', style: ['2999'] } })
  const edited = { ...form(id), category: '1999', style: ['2999', '2998'] }
  expect((await send('/works/up_series/', 'PUT', '', edited)).ret).toBe('90')
  const copy = String((await writer.get('/works/up_copy_series/')).spu_id)
  await send('/works/up_copy_series/', 'POST', '', { ...edited, spu_id: copy, old_spu_id: id })
  for (const saved of [id, copy]) expect(find(saved).form).toMatchObject({ category: '1999', style: ['2999'] })
  expect((await send('/works/up_series/', 'PUT', '', { ...edited, category: '1998' })).ret).toBe(Answer.unfit)
})

it('saves a copy as it was last written, though the first answer was lost', async () => {
  const { server, writer, send, sendPhoto, find, names } = await start()
  const source = server.relations.entriesOf(deer).find((entry) => entry.kind === 'series')?.id ?? ''
  const [first, second, ...others] = find(source).sections.desc
  const id = String((await writer.get('/works/up_copy_series/')).spu_id)
  const save = async (title: string, removed: string[], task = '') => {
    const gone = { key_name: 'desc', spu_id: id, img_url_list: removed }
    const copy = { ...form(id), title, old_spu_id: source }
    const answers = [
      await send('/works/copy_series_img/', 'DELETE', task, gone),
      await send('/works/up_copy_series/', 'POST', task, copy),
    ]
    expect(answers.map(({ ret }) => ret)).toEqual(['90', '90'])
  }
  const letters = server.store.tables.letters.size
  await sendPhoto('/works/copy_series_img/', id, 'red', 'desc', 'upload')
  await save('副本', [first?.url ?? ''], 'upload')
  const told = server.store.tables.letters.size - letters
  await save('改过的副本', [first?.url ?? '', second?.url ?? ''])
  expect([find(id).form.title, names(id)]).toEqual(['改过的副本', [...others.map(({ name }) => name), 'red.jpg']])
  expect(server.store.tables.letters.size - letters).toBe(told)
  expect(find(source).sections.desc).toHaveLength(others.length + 2)
})

it('books the package that a wish or an open booking page shows, or none', async () => {
  const { server, send, writer, find } = await start()
  const id = String((await writer.get('/works/up_series')).spu_id)
  const item = (title: string, num?: number) => ({ ...form(id).packages[0], package_title: title, num })
  const save = async (method: string, packages: object[]) => {
    await send('/works/up_series/', method, '', { ...form(id), packages })
    return find(id).form.packages.map(({ num, package_title }) => `${num} ${package_title}`)
  }
  expect(await save('POST', [item('甲'), item('乙'), item('丙', 1)])).toEqual(['1 甲', '2 乙', '3 丙'])
  expect(await save('PUT', [item('丙', 3), item('丁'), item('乙', 2)])).toEqual(['3 丙', '4 丁', '2 乙'])
  expect(await save('PUT', [item('乙', 2)])).toEqual(['2 乙'])
  expect(await save('PUT', [item('戊'), item('乙', 2)])).toEqual(['5 戊', '2 乙'])

  const fish = server.store.tables.accounts.get('100000301')
  if (!fish) throw new Error('No customer')
  const beginsAt = midnightBefore(server.clock.now()) + 60 * day + 10 * hour
  const book = (packageNum: number) => bookShoot(server, fish, { seriesId: id, packageNum, beginsAt, activity: '1' })
  expect(() => book(4)).toThrow('该套餐已不存在')
  expect(server.store.tables.bookings.get(book(2).id)?.item.package_title).toBe('乙')
})

it.each([
  ['title', { title: '很长'.repeat(9) }],
  ['introduce', { introduce: '很长'.repeat(226) }],
  ['package_title', { packages: [{ package_title: '很长'.repeat(8), basic_price: '99', shoot_hour: '2' }] }],
  ['category', { category: '9999' }],
  ['packages', { packages: [] }],
  ['basic_price', { packages: [{ basic_price: '0', shoot_hour: '2' }] }],
  ['shoot_hour', { packages: [{ basic_price: '99', shoot_hour: '0' }] }],
])('names what is missing or wrong: %s', async (key, wrong) => {
  const { send, writer } = await start()
  const id = String((await writer.get('/works/up_series')).spu_id)
  const answer = await send('/works/up_series/', 'POST', '', { ...form(id), ...wrong })
  expect([answer.ret, answer.errmsg]).toEqual([Answer.unfit, expect.stringContaining(key)])
})

it("refuses changes to another photographer's series", async () => {
  const { signIn, writer, server } = await start()
  const id = String((await writer.get('/works/up_series')).spu_id)
  const other = await signIn('100000202')
  const own = server.relations.entriesOf(deer).find((entry) => entry.kind === 'series')?.id ?? ''
  const copy = String((await other.get('/works/up_copy_series/')).spu_id)
  const answers = [
    await other.post('/works/up_series/', form(id)),
    await other.post('/usr/series_show/', { spu_id: own, is_online: '1' }),
    await other.get('/works/edit_series_img/', { spu_id: own }),
    await other.send('PUT', '/works/up_series/', form(own)),
    await other.send('DELETE', '/works/up_series/', { spu_id: own }),
    await other.post('/works/up_copy_series/', { ...form(copy), old_spu_id: own }),
  ]
  expect(answers.map(({ ret }) => ret)).toEqual(Array(6).fill(Answer.notAllowed))
})
