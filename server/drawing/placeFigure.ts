import sharp, { type OverlayOptions } from 'sharp'
import type { Chance } from './chance.ts'
import { type Figure, type FigureName, figures } from './figures.ts'
import { type Ground, type GroundName, grounds, type Light } from './grounds.ts'
import { plateFile } from './plateFile.ts'

/** Height of the camera in metres, the same over every ground. So the horizon tells how tall a figure is in the picture. */
const eyeHeight = 1.6

/** Every figure's soles stand this part of its height above the lower edge. */
const soles = 0.012

/** Colours of clothes. White comes more often. */
const fabrics: Light[] = [
  [1, 0.97, 0.92],
  [1, 0.97, 0.92],
  [0.93, 0.86, 0.76],
  [0.78, 0.3, 0.24],
  [0.52, 0.62, 0.78],
  [0.9, 0.68, 0.4],
  [0.52, 0.6, 0.46],
  [0.86, 0.64, 0.66],
  [0.34, 0.36, 0.46],
]
const white: Light = [1, 0.98, 0.95]
const skin: Light = [1, 0.72, 0.56]

/** Their clothes have colours of their own. */
const undyed: FigureName[] = ['wedding', 'bride', 'graduate', 'graduates']

/** Part of a plate, scaled to the size of the picture. `horizon` and `shore` are distances from its upper edge. */
export interface Frame {
  width: number
  height: number
  horizon: number
  shore: number
}

/**
 * Puts a figure on a ground, in the light of that ground. Its file holds light on clothes in red, light on skin and hair
 * in green and light from behind in blue: any fabric at any hour of the day is a mixture of the three.
 */
export async function placeFigure(
  name: FigureName,
  place: GroundName,
  frame: Frame,
  chance: Chance,
): Promise<OverlayOptions[]> {
  const ground: Ground = grounds[place]
  const figure: Figure = figures[name]
  const fabric = undyed.includes(name) ? white : chance.pick(fabrics)
  const mix = ([0, 1, 2] as const).map((channel): [number, number, number] => [
    ground.soft[channel] * fabric[channel],
    ground.soft[channel] * skin[channel],
    ground.rim[channel] * 0.85,
  ])
  const source = sharp(plateFile(`figure-${name}.webp`))
  const { width = 1, height = 1 } = await source.metadata()
  const room = frame.height - frame.horizon
  const deepest = Math.max(frame.horizon + room * chance.between(0.62, 0.84), frame.shore)
  // A figure that would not fit stands further away.
  const tall = Math.min(
    ((deepest - frame.horizon) / eyeHeight) * figure.height,
    deepest * 0.94,
    (frame.width * 0.86 * height) / width,
  )
  const feet = Math.round(frame.horizon + (tall / figure.height) * eyeHeight)
  if (chance.is(0.5)) source.flop()
  const { data, info } = await source
    .resize({ height: Math.round(tall) })
    .recomb(mix as [[number, number, number], [number, number, number], [number, number, number]])
    .png({ compressionLevel: 0 })
    .toBuffer({ resolveWithObject: true })
  const free = frame.width - info.width
  const left = Math.round(free * chance.pick([0.3, 0.36, 0.5, 0.64, 0.7]))
  const top = feet - Math.round(info.height * (1 - soles))
  return [
    ...(ground.surface === 'wet' ? [await mirrored(data, info, { left, top: feet }, frame)] : []),
    ...(ground.surface === 'grass' ? [] : [await shadow(info, { left, top: feet }, frame)]),
    { input: ground.surface === 'grass' ? await hideFeet(data, info) : data, left, top },
  ]
}

interface Size {
  width: number
  height: number
}

interface Corner {
  left: number
  top: number
}

/** Soft and dark where the figure meets the ground. */
async function shadow({ width, height }: Size, { left, top }: Corner, frame: Frame): Promise<OverlayOptions> {
  const depth = Math.max(8, Math.round(height * 0.05))
  const room = Math.min(depth, frame.height - top + depth / 2)
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${Math.floor(room)}">
    <radialGradient id="g"><stop offset="0" stop-opacity=".55"/><stop offset=".5" stop-opacity=".25"/><stop offset="1" stop-opacity="0"/></radialGradient>
    <ellipse cx="${width / 2}" cy="${depth / 2}" rx="${width * 0.42}" ry="${depth / 2}" fill="url(#g)"/></svg>`
  return { input: Buffer.from(svg), left, top: Math.round(top - depth / 2) }
}

/** Upside down, shorter and faint, on wet ground. */
async function mirrored(data: Buffer, { width, height }: Size, { left, top }: Corner, frame: Frame) {
  const room = Math.min(Math.round(height * 0.7), frame.height - top)
  const fade = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${room}">
    <linearGradient id="g" x2="0" y2="1"><stop offset="0" stop-opacity=".42"/><stop offset="1" stop-opacity=".06"/></linearGradient>
    <rect width="100%" height="100%" fill="url(#g)"/></svg>`
  const flipped = await sharp(data)
    .flip()
    .resize({ width, height: Math.round(height * 0.7), fit: 'fill' })
    .extract({ left: 0, top: 0, width, height: room })
    .blur(2.5)
    .png({ compressionLevel: 0 })
    .toBuffer()
  const input = await sharp(flipped)
    .composite([{ input: Buffer.from(fade), blend: 'dest-in' }])
    .png({ compressionLevel: 0 })
    .toBuffer()
  return { input, left, top }
}

/** High grass stands before the legs. */
async function hideFeet(data: Buffer, { width, height }: Size) {
  const blades = Array.from({ length: Math.ceil(width / 5) }, (_, index) => {
    const top = height * (0.8 + 0.12 * Math.abs(Math.sin(index * 12.9898) * Math.cos(index * 4.1)))
    return `L${index * 5} ${top} L${index * 5 + 3} ${height * 0.97}`
  }).join(' ')
  const mask = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">
    <path d="M0 0 ${blades} L${width} ${height * 0.9} L${width} 0Z"/></svg>`
  return sharp(data)
    .composite([{ input: Buffer.from(mask), blend: 'dest-in' }])
    .png({ compressionLevel: 0 })
    .toBuffer()
}
