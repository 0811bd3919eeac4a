/*
 * Runs real pictures through the preparation of a chat message and checks pixel sizes, bubble
 * sizes and failures. One table covers the pure size rule. The other tests make photos or blobs,
 * prepare them, and decode the resulting bytes again to measure them.
 */
import { expect, it, vi } from 'vitest'
import { loadUiImage } from '@/platform/media/imageCodec'
import { makeTestPhoto } from '@/platform/media/makeTestPhoto'
import { WorkerLink } from '@/platform/WorkerLink'
import { chatPictureSize, prepareChatImage } from './prepareChatImage'

// The third row is a strip with both sides above 1080, so its height shrinks to 1080: 1080 / 1500
// = 0.72, and 4000 × 0.72 = 2880. The fourth is a strip only 1000 high, so it stays whole.
it.each([
  [800, 600, 800, 600],
  [4000, 3000, 1080, 810],
  [4000, 1500, 2880, 1080],
  [3000, 1000, 3000, 1000],
  [1200, 900, 1080, 810],
  [900, 1200, 810, 1080],
  [1080, 1080, 1080, 1080],
])('sends a picture of %i × %i with %i × %i pixels', (width, height, sentWidth, sentHeight) => {
  expect(chatPictureSize({ width, height })).toEqual({ width: sentWidth, height: sentHeight })
})

/**
 * Bytes that cannot be decoded give "undefined × undefined", which matches no expected size.
 */
const pixelsOf = async (data: Uint8Array) => {
  const image = await loadUiImage(new Blob([data as Uint8Array<ArrayBuffer>]))
  return `${image?.width} × ${image?.height}`
}

it('turns a photo upright, and makes the thumbnail for its bubble', async () => {
  const photo = await makeTestPhoto('a.jpg', { width: 1600, height: 1200, turn: 6 })
  const { data, thumbnail } = await prepareChatImage(photo)
  expect(await pixelsOf(data)).toBe('1080 × 1440')
  expect(thumbnail).toMatchObject({ width: 112, height: 150 })
  // The upright picture is 1080 × 1440 and its bubble 150 high. Three pixels for each px make 450,
  // a factor of 0.3125, and 1080 × 0.3125 = 337.5 loses its fraction.
  expect(await pixelsOf(thumbnail.data)).toBe('337 × 450')
})

it('keeps the shape of a long strip, and makes its thumbnail for a bubble wide enough to tap', async () => {
  const { thumbnail } = await prepareChatImage(await makeTestPhoto('a.jpg', { width: 300, height: 6000 }))
  expect(thumbnail).toMatchObject({ width: 7, height: 150 })
  // The width decides here: 132 / 300 = 0.44, and 6000 × 0.44 = 2640. Fitting the bubble's 7 px
  // instead would leave a strip too thin to see.
  expect(await pixelsOf(thumbnail.data)).toBe('132 × 2640')
})

it('accepts an ImageBitmap', async () => {
  const drawn = await createImageBitmap(await makeTestPhoto('a.jpg'))
  expect(await pixelsOf((await prepareChatImage(drawn)).data)).toBe('60 × 40')
})

it('leaves an animated GIF as it is', async () => {
  const content = 'GIF89a\x02\0\x02\0 and more bytes than thirty'
  const { data, thumbnail } = await prepareChatImage(new Blob([content]))
  expect(new TextDecoder().decode(data)).toBe(content)
  // The thumbnail is the whole GIF too, because `compress` returns GIF bytes before any scaling.
  expect(thumbnail).toEqual({ data, width: 150, height: 150 })
})

it('refuses a file that is no picture', async () => {
  await expect(prepareChatImage(new Blob(['no picture']))).rejects.toThrow()
})

it('fails rather than send the photo as the camera made it', async () => {
  const photo = await makeTestPhoto('a.jpg')
  await expect(prepareChatImage(photo.slice(0, photo.size / 8))).rejects.toThrow()
  // Only the next request to the worker fails. The error must come from encoding the picture
  // itself, since `makeChatThumbnail` catches its own and falls back to the full data.
  vi.spyOn(WorkerLink.prototype, 'ask').mockRejectedValueOnce(new Error('The worker could not be loaded'))
  await expect(prepareChatImage(photo)).rejects.toThrow('could not be loaded')
})
