import { expect, it } from 'vitest'
import { encodeRawImage, type ImageEncodeRequest, loadUiImage } from './imageCodec'

/** Green on the left half, transparent on the right. */
async function drawing(type: string): Promise<Blob> {
  const canvas = new OffscreenCanvas(400, 300)
  const context = canvas.getContext('2d') as OffscreenCanvasRenderingContext2D
  context.fillStyle = 'rgb(0 200 0)'
  context.fillRect(0, 0, 200, 300)
  return canvas.convertToBlob({ type })
}

/** As phones store a photo that was taken upright: sideways, with an EXIF orientation. */
async function sideways(): Promise<Blob> {
  const photo = await drawing('image/jpeg')
  const entry = [0x01, 0x12, 0, 3, 0, 0, 0, 1, 0, 6, 0, 0]
  const exif = [...new TextEncoder().encode('Exif\0\0MM'), 0, 42, 0, 0, 0, 8, 0, 1, ...entry, 0, 0, 0, 0]
  return new Blob([photo.slice(0, 2), Uint8Array.of(0xff, 0xe1, 0, exif.length + 2, ...exif), photo.slice(2)])
}

async function colorAt(image: ImageBitmap, x: number, y: number) {
  const context = new OffscreenCanvas(image.width, image.height).getContext('2d') as OffscreenCanvasRenderingContext2D
  context.drawImage(image, 0, 0)
  const [red = 0, green = 0, blue = 0] = context.getImageData(x, y, 1, 1).data
  if (red > 240 && green > 240 && blue > 240) return 'white'
  return green > 150 && red < 60 ? 'green' : `${red} ${green} ${blue}`
}

it.each<[string, () => Promise<ImageEncodeRequest['image']>, Partial<ImageEncodeRequest>, number[]]>([
  ['at its own size', () => drawing('image/png'), {}, [400, 300]],
  ['stretched', () => drawing('image/png'), { width: 99.7, height: 100 }, [99, 100]],
  ['from a drawn picture', async () => createImageBitmap(await drawing('image/png')), { height: 150 }, [400, 150]],
])('makes a JPEG %s', async (_, image, size, expected) => {
  const file = await encodeRawImage({ image: await image(), quality: 50, ...size })
  expect(file.type).toBe('image/jpeg')
  const picture = (await loadUiImage(file)) as ImageBitmap
  expect([picture.width, picture.height]).toEqual(expected)
  expect([await colorAt(picture, 10, 50), await colorAt(picture, picture.width - 10, 50)]).toEqual(['green', 'white'])
})

it('turns a photo upright', async () => {
  const file = await encodeRawImage({ image: await sideways(), quality: 80 })
  const picture = (await loadUiImage(file)) as ImageBitmap
  expect([picture.width, picture.height]).toEqual([300, 400])
  expect(await colorAt(picture, 150, 20)).toBe('green')
})

it('still encodes pictures after a file that is none', async () => {
  const broken = new Blob(['no picture'])
  expect(await loadUiImage(broken)).toBeUndefined()
  const answers = [broken, await drawing('image/png')].map((image) => encodeRawImage({ image, quality: 50 }))
  await expect(answers[0]).rejects.toThrow()
  expect((await answers[1])?.size).toBeGreaterThan(0)
})
