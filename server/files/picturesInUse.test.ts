import { readdir } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import sharp from 'sharp'
import { expect, it } from 'vitest'
import { Answer } from '../../src/agreed/answers.ts'
import { OrderStatus } from '../../src/agreed/OrderStatus.ts'
import type { Account } from '../tables/people.ts'
import { startTestServer, type Visitor } from '../testing.ts'

const [photographer, customer, staff] = ['100000201', '100000301', '100000120']

async function sendPhoto(visitor: Visitor, path: string, fields: Record<string, string>, background: string) {
  const picture = sharp({ create: { width: 900, height: 600, channels: 3, background } }).jpeg()
  const form = new FormData()
  for (const [key, value] of Object.entries(fields)) form.append(key, value)
  const part = path === '/usr/up_photo/' ? 'images' : 'image'
  form.append(part, new Blob([new Uint8Array(await picture.toBuffer())]), '张三-离婚照.jpg')
  const { data } = await (await visitor.fetch(path, { method: 'POST', body: form })).json()
  return data as string
}

async function start() {
  const { server, visitor: guest, signIn } = await startTestServer()
  const writer = await signIn(photographer)
  const see = async (address: string) => (await guest.fetch(`/${address}`)).status
  const publish = async (colors: string[]) => {
    const { data: works_id } = await writer.get('/works/get_worksid/')
    const addresses: string[] = []
    for (const color of colors) addresses.push(await sendPhoto(writer, '/works/works_imgs/', { works_id }, color))
    expect((await writer.post('/works/up_works/', { works_id, title: '西湖' })).ret).toBe('90')
    return { works_id, addresses }
  }
  const filesOf = async (address: string) => {
    const [folder, name = ''] = [join(server.store.folder, dirname(address)), address.split('/').at(-1)]
    return (await readdir(folder)).filter((file) => file.startsWith(name))
  }
  return { server, guest, signIn, writer, see, publish, filesOf }
}

it('no longer serves pictures that were deleted, or removed by the staff', async () => {
  const { server, guest, signIn, writer, see, publish, filesOf } = await start()
  const { works_id, addresses } = await publish(['red', 'green'])
  const [red = '', green = ''] = addresses
  const { data } = await guest.get('/works/independent_display/', { nid: works_id })
  expect(JSON.stringify(data)).not.toContain('张三')
  expect([await see(red), await see(green), await see(`${green}_200x200`)]).toEqual([200, 200, 200])

  const clerk = await signIn(staff)
  await clerk.send('DELETE', '/works/violation_delete/', { vio_type: 'image', img_url: red })
  expect([await see(red), await see(green)]).toEqual([404, 200])
  await writer.send('DELETE', '/works/up_works/', { works_id })
  expect([await see(green), await see(`${green}_200x200`)]).toEqual([404, 404])
  await expect.poll(async () => [await filesOf(red), await filesOf(green)]).toEqual([[], []])

  // Demo pictures are drawn at a request, but only while something shows them. An order shows the first of these.
  const [booking] = server.store.tables.bookings.all()
  const [ordered = ''] = booking?.cover.map(({ url }) => url) ?? []
  const series = server.store.tables.entries.all().find((entry) => JSON.stringify(entry).includes(`"${ordered}"`))
  await clerk.send('DELETE', '/works/violation_delete/', { vio_type: 'series', spu_id: series?.id })
  const shown = series?.kind === 'series' ? Object.values(series.sections).flat() : []
  const left = shown.find(({ url }) => !server.pictures.use.has(url))?.url ?? ''
  expect([await see(ordered), await see(left)]).toEqual([200, 404])
})

it('no longer serves an avatar that was replaced, and accepts it again later', async () => {
  const { server, writer, see } = await start()
  // A newcomer has none.
  server.store.tables.accounts.put({ ...(server.store.tables.accounts.get(photographer) as Account), photo: '' })
  const [red, green] = [
    await sendPhoto(writer, '/usr/up_photo/', {}, 'red'),
    await sendPhoto(writer, '/usr/up_photo/', {}, 'green'),
  ]
  expect([await see(red), await see(green)]).toEqual([404, 200])
  const again = await sendPhoto(writer, '/usr/up_photo/', {}, 'red')
  await expect.poll(async () => [await see(again), await see(green)]).toEqual([200, 404])
  await expect.poll(() => server.store.tables.discardedFiles.all()).toEqual([])
})

it('hides what a photographer has shown of a shoot as soon as its customer forbids it', async () => {
  const { server, guest, signIn, writer } = await start()
  const order = server.store.tables.orders
    .all()
    .find(
      (one) => one.status === OrderStatus.toReceive && one.photographer === photographer && one.customer === customer,
    )
  const order_id = order?.id ?? ''
  const { data: photos } = await writer.get('/orders/upload_refine/', { order_id })
  const owner = await signIn(customer)
  await owner.post('/orders/confirm_refine_signal/', { order_id })
  const piece = { order_id, title: '客片', text: 'x', tags: ['新圈'], imgs: [photos[0].img_url] }
  expect((await writer.post('/works/up_guest_works/', piece)).ret).toBe('90')
  const nid = server.relations.guestPiecesOf(order_id)[0]?.id ?? ''
  const isShown = async () => {
    const { data } = await guest.get('/works/one_circle_base/', {
      circle_name: '新圈',
      range_begin: '0',
      range_end: '10',
    })
    const ranking = JSON.stringify(await guest.get('/main/camerist_rank/', { rank_type: '2' }))
    const isRanked = ranking.includes(photos[0].img_url)
    return [(await guest.get('/works/independent_display/', { nid })).ret, data[0].count, isRanked]
  }
  expect(await isShown()).toEqual(['90', '1', true])
  await owner.post('/orders/album_allow/', { order_id, allow_type: '0', allow_choose: '1' })
  expect(await isShown()).toEqual([Answer.gone, '0', false])
  await owner.post('/orders/album_allow/', { order_id, allow_type: '0', allow_choose: '0' })
  expect(await isShown()).toEqual(['90', '1', true])
})
