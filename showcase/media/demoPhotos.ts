import { withTurn } from '@/platform/media/makeTestPhoto'
import { photoLibrary } from '@/platform/media/photoLibrary'

/** Wide and tall ones, one of 24 megapixels, and some that were taken with the phone on its side or head. */
const photos: { size: [width: number, height: number]; turn?: number }[] = [
  { size: [6000, 4000] },
  { size: [3000, 1000] },
  { size: [1000, 3000] },
  { size: [1600, 1200], turn: 3 },
  { size: [1600, 1200], turn: 6 },
  { size: [1600, 1200], turn: 8 },
  { size: [1200, 1600] },
  { size: [1600, 1600] },
  { size: [2400, 1600] },
  { size: [1080, 1440] },
  { size: [900, 1600] },
  { size: [1600, 900] },
]
const clips = ['clip-3030', 'clip-3090']

/** How far the pixels in a file are turned, against how they are seen. */
const angles: Record<number, number> = { 3: Math.PI, 6: -Math.PI / 2, 8: Math.PI / 2 }

const fetchSeed = async (name: string) => (await fetch(`/files/seed/${name}`)).blob()

async function takePhoto(seed: number, [width, height]: [number, number], turn = 1): Promise<Blob> {
  const picture = await createImageBitmap(await fetchSeed(`photo-${String(seed).padStart(3, '0')}.jpg`))
  const canvas = new OffscreenCanvas(width, height)
  const pen = canvas.getContext('2d') as OffscreenCanvasRenderingContext2D
  const [seenWidth, seenHeight] = turn > 4 ? [height, width] : [width, height]
  const scale = Math.max(seenWidth / picture.width, seenHeight / picture.height)
  pen.translate(width / 2, height / 2)
  pen.rotate(angles[turn] ?? 0)
  pen.scale(scale, scale)
  pen.drawImage(picture, -picture.width / 2, -picture.height / 2)
  return withTurn(await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.92 }), turn)
}

/** Fills an empty library as a phone would be. */
export async function bringDemoPhotos() {
  const [recent] = await photoLibrary.albums()
  if (recent?.count) return
  const add = (file: Blob, name: string, type: string) =>
    photoLibrary.add(new File([file], name, { type, lastModified: 1 }), 'phone')
  for (const [index, { size, turn }] of photos.entries()) {
    await add(await takePhoto(12 + 5 * index, size, turn), `IMG_${2001 + index}.jpg`, 'image/jpeg')
  }
  for (const clip of clips) await add(await fetchSeed(`${clip}.webm`), `${clip}.webm`, 'video/webm')
}
