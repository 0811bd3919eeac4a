/*
 * Drives the upload routes of a test server over HTTP and checks the answers, the tables of the
 * store and the folder for incoming files. Each test starts its own server, so nothing carries
 * over from one to the next. JPEGs are generated on the spot and sent as multipart forms, and the
 * address that comes back is then published, fetched or compared. To let time pass, a test
 * advances the server's clock and runs the minute jobs before it looks at the result.
 */
import { once } from 'node:events'
import { readdir } from 'node:fs/promises'
import { request } from 'node:http'
import { join } from 'node:path'
import sharp from 'sharp'
import { expect, it } from 'vitest'
import { Answer } from '../../src/agreed/answers.ts'
import { day, minute } from '../clock.ts'
import type { Account } from '../tables/people.ts'
import { startTestServer, type Visitor } from '../testing.ts'

const [photographer, customer] = ['100000201', '100000301']

/**
 * The pixels are 60 by 40 unless a width is given. `turn` only sets the orientation tag: with 6, a
 * viewer shows the picture as 40 by 60. The GPS tag is there so that a test can see it disappear.
 */
const photo = (color: string, turn = 1, width = 60) =>
  sharp({ create: { width, height: 40, channels: 3, background: color } })
    .jpeg()
    .withExif({ IFD3: { GPSLatitudeRef: 'N' } })
    .withMetadata({ orientation: turn })
    .toBuffer()

/**
 * Parts go out in the order of `fields`, so ids must stand before pictures: the server checks the
 * upload with the fields it has read when the first file begins.
 */
async function send(visitor: Visitor, path: string, fields: Record<string, string | Buffer | Buffer[]>) {
  const form = new FormData()
  for (const [key, given] of Object.entries(fields)) {
    // `flat` spreads an array into several parts of the same name, but leaves a single Buffer
    // whole, since that is no array.
    for (const value of [given].flat()) {
      form.append(key, typeof value === 'string' ? value : new Blob([new Uint8Array(value)]))
    }
  }
  return (await visitor.fetch(path, { method: 'POST', body: form })).json() as Promise<{ ret: string; data: string }>
}

async function startWork() {
  const started = await startTestServer()
  await started.visitor.login(photographer)
  const { data: works_id } = await started.visitor.get('/works/get_worksid/')
  const sendPhoto = (image: Buffer | Buffer[]) => send(started.visitor, '/works/works_imgs/', { works_id, image })
  return { ...started, works_id, sendPhoto }
}

it('publishes a work with its photos in order, each once, however often it is sent', async () => {
  const { server, visitor, works_id, sendPhoto } = await startWork()
  const photos = await Promise.all(['red', 'green', 'blue'].map((color) => photo(color)))
  const addresses: string[] = []
  // One after another, because the published work must show the photos in the order in which they
  // arrived.
  for (const image of photos) addresses.push((await sendPhoto(image)).data)
  // The same with two photos in one form.
  expect((await sendPhoto([photos[0] as Buffer, await photo('white')])).data).toBe(addresses[0])
  // Green twice and blue once, at the same time. The work holds all of them already, so each is
  // found by its hash and gets its first address again.
  const again = await Promise.all([photos[1], photos[1], photos[2]].map((image) => sendPhoto(image as Buffer)))
  expect(again.map(({ data }) => data)).toEqual([addresses[1], addresses[1], addresses[2]])

  const friends = Array(3).fill('100000301')
  const work = { works_id, title: '五月的风', tags: ['#日系'], at_friend: friends, place_lal: '?', relate_id: 's1001' }
  expect((await visitor.post('/works/up_works/', { ...work, title: '风'.repeat(60) })).ret).toBe(Answer.unfit)
  expect([
    (await visitor.post('/works/up_works/', work)).ret,
    (await visitor.post('/works/up_works/', work)).ret,
  ]).toEqual(['90', '90'])
  const { data } = await visitor.get('/works/independent_display/', { nid: works_id })
  const published = data.imgs.map((image: { img_url: string }) => image.img_url)
  expect(published.slice(0, 3)).toEqual(addresses)
  // Four: red, green, blue, and the white one. Its form was answered with the address of red, the
  // first file, but white was added all the same.
  expect(published).toHaveLength(photos.length + 1)
  expect(data).toMatchObject({ title: '五月的风', tags: ['日系'], place_lal: '0,0' })
  // The friend was named three times and is kept once.
  expect(server.store.tables.entries.get(works_id)).toMatchObject({ mentions: ['100000301'] })
})

it('keeps a photo upright and without its camera data, and the original byte for byte', async () => {
  const { server, visitor, signIn } = await startTestServer()
  await visitor.login(photographer)
  const order = server.relations
    .ordersAsCustomer(customer)
    .find((one) => one.status === '10' && one.photographer === photographer)
  const order_id = order?.id ?? ''
  const image = await photo('red', 6)
  // The same bytes go out in both roles: `image` is stripped of camera data, while `ori_image` is
  // only moved into place.
  await send(visitor, '/orders/upload_refine/', { order_id, image, ori_image: image })
  await visitor.post('/orders/accomplish_upload_refine_signal/', { order_id })
  const { data } = await visitor.get('/orders/upload_refine/', { order_id })
  expect(data).toMatchObject([{ width: '40', height: '60' }])
  const bytes = async (address: string) => Buffer.from(await (await visitor.fetch(`/${address}`)).arrayBuffer())
  expect(await bytes(data[0].ori_image)).toEqual(image)
  const kept = await sharp(await bytes(data[0].img_url)).metadata()
  // The stored pixels themselves are turned from 60 by 40 to 40 by 60, so the picture stays
  // upright without its orientation tag.
  expect([kept.width, kept.height, kept.exif]).toEqual([40, 60, undefined])

  // The original still contains the place, so the feed must not give its address.
  const imgs = [data[0].img_url]
  await (await signIn(customer)).post('/orders/confirm_refine_signal/', { order_id })
  await visitor.post('/works/up_guest_works/', { order_id, title: '西湖', imgs })
  const { data: works } = await visitor.get('/usr/works_show/', { username: photographer })
  expect(works[0].imgs).toMatchObject([{ img_url: imgs[0], ori_image: '' }])
  // The photographer deletes the work, but the customer's album still shows the photo.
  const { works_id } = works[0]
  expect((await visitor.send('DELETE', '/works/up_guest_works/', { works_id })).ret).toBe('90')
  await server.runMinuteJobs()
  expect((await visitor.fetch(`/${imgs[0]}`)).status).toBe(200)
})

it('keeps a password that was changed while an avatar was uploaded', async () => {
  const { server, visitor } = await startTestServer()
  const { accounts } = server.store.tables
  await visitor.login(photographer)
  // Set after the login, so that it acts on the upload: the new password is stored before the call
  // goes on to its answer.
  server.interfere = (_call, answer) => {
    accounts.put({ ...(accounts.get(photographer) as Account), password: 'new' })
    return answer()
  }
  const { data } = await send(visitor, '/usr/up_photo/', { images: await photo('red') })
  // Both changes survive only if the avatar is added to the account as it is now, not to a copy
  // read before the password changed.
  expect(accounts.get(photographer)).toMatchObject({ password: 'new', photo: data })
})

// Cutting 40 bytes off the end leaves the head readable, so width and height still look fine and
// only decoding the whole picture shows the damage. Photos with and without camera data are
// decoded by different functions, hence one case for each.
it.each([
  ['no picture', Buffer.from('GIF89a, or so it says')],
  ['an empty file', Buffer.alloc(0)],
  ['a photo whose end is missing', (await photo('red', 1, 6000)).subarray(0, -40)],
  [
    'a photo without camera data whose end is missing',
    (await sharp(await photo('red', 1, 6000)).toBuffer()).subarray(0, -40),
  ],
  ['a drawing', Buffer.from('<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>')],
])('refuses %s and leaves nothing behind', async (_, image) => {
  const { server, sendPhoto } = await startWork()
  expect((await sendPhoto(image)).ret).toBe(Answer.unfitPicture)
  // `take` clears the form before its refusal reaches the caller, so the folder can be read
  // without polling.
  expect(await readdir(join(server.store.folder, 'incoming'))).toEqual([])
})

it('keeps a picture that waits for its text for a month after it was last sent', async () => {
  const { server, visitor } = await startTestServer()
  await visitor.login(photographer)
  const image = await photo('red')
  const { data } = await send(visitor, '/works/article_img/', { image })
  server.clock.advance(29 * day)
  // Another route, but the same bytes: the waiting picture is recognised, keeps its address, and
  // its month starts again.
  expect((await send(visitor, '/comments/story_img/', { image })).data).toBe(data)
  const isKept = async () => {
    await server.runMinuteJobs()
    return server.store.tables.looseUploads.has(data)
  }
  server.clock.advance(29 * day)
  expect(await isKept()).toBe(true)
  // 31 days after the second sending. The check before it came 58 days after the first but only 29
  // after the second.
  server.clock.advance(2 * day)
  expect(await isKept()).toBe(false)
})

// A repeat is recognised by a short wait or by its draft id. Only when both are lacking does a
// second article appear.
it.each([
  { wait: 5 * minute, draft: 'no', draft_id: undefined, articles: 1 },
  { wait: 3 * day, draft: 'the same', draft_id: '1', articles: 1 },
  { wait: 3 * day, draft: 'no', draft_id: undefined, articles: 2 },
])('publishes $articles of two equal articles, sent $wait ms apart with $draft draft id', async (row) => {
  const { server, visitor } = await startTestServer()
  await visitor.login(photographer)
  const image = await photo('red')
  const publish = async () => {
    const { data } = await send(visitor, '/works/article_img/', { image })
    const body = JSON.stringify([{ imgs: [data] }])
    await visitor.post('/works/up_article/', { title: '日落', body, draft_id: row.draft_id })
  }
  await publish()
  server.clock.advance(row.wait)
  await publish()
  const written = server.relations.entriesOf(photographer).filter((entry) => 'title' in entry && entry.title === '日落')
  expect(written).toHaveLength(row.articles)
})

it('refuses photos for orders and works of others, and for an order that takes none now', async () => {
  const { server, visitor, works_id } = await startWork()
  const orders = server.store.tables.orders.all().filter((order) => order.photographer === photographer)
  const inStatus = (status: string) => orders.find((order) => order.status === status)?.id ?? ''
  const image = await photo('red')
  const raw = '/orders/one_click_uploading_by_one/'
  expect((await send(visitor, raw, { order_id: inStatus('10'), image })).ret).toBe(Answer.notAllowed)
  // From here the visitor is another photographer, while the orders and the work id still belong
  // to the first.
  await visitor.login('100000202')
  expect((await send(visitor, raw, { order_id: inStatus('6'), image })).ret).toBe(Answer.gone)
  expect((await send(visitor, '/works/works_imgs/', { works_id, image })).ret).toBe(Answer.notAllowed)
})

/** Half of a large photo for a work. */
function beginSending({ address, cookie }: Visitor, works_id: string) {
  // Promises far more bytes than are ever written, so the server keeps waiting for the rest.
  const headers = { cookie, 'content-type': 'multipart/form-data; boundary=x', 'content-length': 1e6 }
  const sending = request(`${address}/works/works_imgs/`, { method: 'POST', headers })
  // Destroying the request later emits an error, which would fail the run if nobody listened.
  sending.on('error', () => {})
  sending.write(`--x\r\ncontent-disposition: form-data; name="works_id"\r\n\r\n${works_id}\r\n`)
  // No closing boundary follows, so the file stays open after its first four bytes.
  sending.write('--x\r\ncontent-disposition: form-data; name="image"; filename="a.jpg"\r\n\r\nhalf')
  return sending
}

it('refuses a photo before all of it has arrived, and a form with too many photos', async () => {
  const { visitor, sendPhoto } = await startWork()
  // The target is checked before the first file is read, so the answer can come while the request
  // is still unfinished.
  const sending = beginSending(visitor, 'w2001')
  const [answer] = await once(sending, 'response')
  expect(JSON.parse(String(await answer.toArray()))).toMatchObject({ ret: Answer.gone })
  sending.destroy()
  const photos = await Promise.all(['red', 'green', 'blue'].map((color) => photo(color)))
  expect((await sendPhoto(photos)).ret).toBe(Answer.unfit)
})

it('deletes the file of an upload that breaks off', async () => {
  const { server, visitor, works_id } = await startWork()
  const folder = join(server.store.folder, 'incoming')
  const sending = beginSending(visitor, works_id)
  // The folder does not exist until the first form arrives, hence the `catch`. Waiting for one
  // file makes sure that the upload is under way before it is broken off.
  await expect.poll(() => readdir(folder).catch(() => [])).toHaveLength(1)
  sending.destroy()
  await expect.poll(() => readdir(folder)).toEqual([])
})

it('refuses a picture that would fill the memory while it is turned upright', async () => {
  const { sendPhoto } = await startWork()
  const huge = await photo('red', 6)
  // Its size, as the head of a JPEG tells it: marker, length, precision, height, width.
  const size = huge.indexOf(Buffer.from([0xff, 0xc0])) + 5
  // 16,000 by 16,000 are 256 million pixels, or 768 MB at three bytes each, claimed by a tiny
  // file. Orientation 6 means that it would have to be turned.
  huge.writeUInt16BE(16_000, size)
  huge.writeUInt16BE(16_000, size + 2)
  expect((await sendPhoto(huge)).ret).toBe(Answer.unfitPicture)
})
