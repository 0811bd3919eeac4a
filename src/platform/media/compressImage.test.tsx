import { expect, it } from 'vitest'
import { compressImage } from './imageCodec'
import { makeTestPhoto } from './makeTestPhoto'

/** Which corner is red: "top left", "bottom right" … */
async function redCorner(file: Blob) {
  const picture = await createImageBitmap(file)
  const pen = new OffscreenCanvas(100, 100).getContext('2d') as OffscreenCanvasRenderingContext2D
  pen.drawImage(picture, 0, 0, 100, 100)
  const corners = { 'top left': [5, 5], 'top right': [95, 5], 'bottom left': [5, 95], 'bottom right': [95, 95] }
  return Object.entries(corners)
    .filter(([, [x, y]]) => {
      const [red = 0, green = 0] = pen.getImageData(x as number, y as number, 1, 1).data
      return red > 200 && green < 50
    })
    .map(([name]) => name)
    .join()
}

it.each([
  [{ width: 2400, height: 1800 }, '1440x1080 top left'],
  [{ width: 2400, height: 1800, turn: 3 }, '1440x1080 bottom right'],
  [{ width: 2400, height: 1800, turn: 6 }, '1080x1440 top right'],
  [{ width: 2400, height: 1800, turn: 7 }, '1080x1440 bottom right'],
  [{ width: 2400, height: 1800, turn: 8 }, '1080x1440 bottom left'],
  [{ width: 2161, height: 4801 }, '1080x2399 top left'],
  [{ width: 2500, height: 900 }, '2500x900 top left'],
  [{ width: 60, height: 40, turn: 6 }, '40x60 top right'],
  [{ width: 2000, height: 3000, type: 'image/png' }, '1080x1620 top left'],
  [{ width: 2100, height: 1400, type: 'image/webp' }, '1620x1080 top left'],
])('turns %j upright and never enlarges it', async (photo, expected) => {
  const { file, width, height } = await compressImage(await makeTestPhoto('photo', photo))
  const { width: realWidth, height: realHeight } = await createImageBitmap(file)
  expect(file.type).toBe('image/jpeg')
  expect([realWidth, realHeight]).toEqual([width, height])
  expect(`${width}x${height} ${await redCorner(file)}`).toBe(expected)
})

it('makes transparent parts white', async () => {
  const { file } = await compressImage(await makeTestPhoto('glass.png', { type: 'image/png' }))
  const pen = new OffscreenCanvas(60, 40).getContext('2d') as OffscreenCanvasRenderingContext2D
  pen.drawImage(await createImageBitmap(file), 0, 0)
  expect([...pen.getImageData(50, 30, 1, 1).data]).toEqual([255, 255, 255, 255])
})
