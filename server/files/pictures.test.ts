import sharp from 'sharp'
import { expect, it } from 'vitest'
import { startTestServer } from '../testing.ts'

const photo = '/files/seed/face-201.jpg'

it('serves a picture in the size that lists tell, and lets browsers cache it', async () => {
  const { visitor } = await startTestServer()
  const { data } = await visitor.get('/works/independent_display/', { nid: 'w2001' })
  const picture = data.imgs[0]
  const reply = await visitor.fetch(`/${picture.img_url}`)
  const { width, height } = await sharp(await reply.arrayBuffer()).metadata()
  expect([String(width), String(height)]).toEqual([picture.width, picture.height])
  const etag = reply.headers.get('etag') ?? ''
  const again = await visitor.fetch(`/${picture.img_url}`, { headers: { 'if-none-match': etag } })
  expect([again.status, again.headers.get('cache-control')]).toEqual([304, 'max-age=2592000'])
})

it('scales to cover a box, never cut and never enlarged', async () => {
  const { visitor } = await startTestServer()
  const sizeOf = async (path: string) => {
    const { width, height } = await sharp(await (await visitor.fetch(path)).arrayBuffer()).metadata()
    return { width, height }
  }
  const original = await sizeOf(photo)
  const scaled = (factor: number) => ({
    width: Math.round(original.width * factor),
    height: Math.round(original.height * factor),
  })
  expect(await sizeOf(`${photo}_60x60`)).toEqual(scaled(60 / Math.min(original.width, original.height)))
  expect(await sizeOf(`${photo}_10x400`)).toEqual(scaled(400 / original.height))
  expect(await sizeOf(`${photo}_400x10`)).toEqual(scaled(400 / original.width))
  expect(await sizeOf(`${photo}_4000x10`)).toEqual(original)
})

it('keeps few sizes of a picture, and draws no demo picture that is not in use', async () => {
  const { visitor } = await startTestServer()
  const tagOf = async (size: string) => (await visitor.fetch(`${photo}_${size}`)).headers.get('etag')
  expect(await tagOf('201x202')).toBe(await tagOf('299x250'))
  for (const name of ['photo-99999.jpg', 'x-anything.jpg', 'clip-7701.webm', 'circle-c99999.jpg']) {
    expect([name, (await visitor.fetch(`/files/seed/${name}`)).status]).toEqual([name, 404])
  }
})

it('draws a picture once, however many ask for it', async () => {
  const { visitor } = await startTestServer()
  const replies = await Promise.all(Array.from({ length: 8 }, () => visitor.fetch(`${photo}_300x300`)))
  expect(new Set(replies.map((reply) => reply.headers.get('etag'))).size).toBe(1)
})

it('answers ranges of bytes', async () => {
  const { visitor } = await startTestServer()
  const whole = Buffer.from(await (await visitor.fetch(photo)).arrayBuffer())
  const part = async (range: string) => {
    const reply = await visitor.fetch(photo, { headers: { range } })
    return [reply.status, Buffer.from(await reply.arrayBuffer())]
  }
  expect(await part('bytes=10-19')).toEqual([206, whole.subarray(10, 20)])
  expect(await part('bytes=-5')).toEqual([206, whole.subarray(-5)])
  expect(await part(`bytes=${whole.length - 3}-`)).toEqual([206, whole.subarray(-3)])
  expect(await part(`bytes=${whole.length}-`)).toEqual([416, Buffer.alloc(0)])
})

it('answers 404 for other paths and sizes', async () => {
  const { visitor } = await startTestServer()
  const paths = [
    '/files/../store.jsonl',
    '/files/%2e%2e/store.jsonl',
    '/files/seed/nothing-1.gif',
    '/files/2026/05/unknown.jpg',
    `${photo}_0x10`,
    `${photo}_5000x10`,
  ]
  const found = await Promise.all(paths.map(async (path) => [path, (await visitor.fetch(path)).status]))
  expect(found).toEqual(paths.map((path) => [path, 404]))
})
