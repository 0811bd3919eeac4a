/*
 * Turns a still demo photo into a short WebM by moving a crop window across an enlarged copy of
 * it. The address is checked at once, but nothing is drawn until the returned function is called.
 */
import sharp from 'sharp'
import { drawDemoPicture } from './drawDemoPicture.ts'
import { frameOf, makeWebm } from './webm.ts'

const size = { width: 720, height: 480 }
const frameCount = 48
const pace = 80

/** How to make the demo clip of an address, a slow pan over a demo photo; nothing for other addresses. */
export function drawDemoClip(address: string): (() => Promise<Buffer>) | undefined {
  const [, photo] = /^files\/seed\/clip-(\d+)\.webm$/.exec(address) ?? []
  const draw = photo && drawDemoPicture(`files/seed/photo-${photo}.jpg`)
  if (!draw) return undefined
  return async () => {
    const whole = sharp(await draw()).resize({
      width: size.width + 2 * frameCount,
      height: size.height + 2 * frameCount,
    })
    const { data, info } = await whole.raw().toBuffer({ resolveWithObject: true })
    const frames: Buffer[] = []
    for (let step = 0; step < frameCount; step++) {
      // At the last step the window starts at left 94 and top 47, still inside the 96 spare pixels
      // on each axis.
      const frame = sharp(data, { raw: info }).extract({ left: 2 * step, top: step, ...size })
      frames.push(frameOf(await frame.webp({ quality: 70 }).toBuffer()))
    }
    return makeWebm({ frames, ...size, pace })
  }
}
