import type { Picture } from '../tables/pictures.ts'
import { hashOf } from './chance.ts'

/** Kinds of demo pictures with a shape of their own, by the first word of the name. */
const shapes: Record<string, [width: number, height: number]> = {
  face: [480, 480],
  wechat: [480, 480],
  banner: [1600, 900],
  start: [1080, 2160],
  login: [1080, 2160],
  circle: [1200, 900],
  invite: [1125, 915],
  direct: [1125, 915],
  ticket: [1356, 232],
}

/** Width to height of the photos: what cameras make, and what people cut from it. */
const portraitRatios = [2 / 3, 0.7, 3 / 4, 4 / 5, 5 / 6]
const landscapeRatios = [5 / 4, 4 / 3, 1.4, 3 / 2]
/** The longer side of photos: that of the scenes they are cut from. */
const longSide = 1440

/** The size of a demo picture follows from its name alone, so that lists can tell it before it is drawn. */
export function demoSize(name: string): { width: number; height: number } {
  const shape = shapes[name.split('-')[0] ?? '']
  if (shape) return { width: shape[0], height: shape[1] }
  const hash = hashOf(name)
  const ratios = hash % 10 < 7 ? portraitRatios : landscapeRatios
  const ratio = ratios[Math.floor(hash / 10) % ratios.length] ?? 1
  return ratio < 1
    ? { width: Math.round(longSide * ratio), height: longSide }
    : { width: longSide, height: Math.round(longSide / ratio) }
}

export function demoPicture(name: string, uploadedAt: number): Picture {
  return {
    url: `files/seed/${name}`,
    ...demoSize(name),
    name,
    hash: hashOf(name).toString(16).padStart(8, '0'),
    size: 0,
    uploadedAt,
  }
}
