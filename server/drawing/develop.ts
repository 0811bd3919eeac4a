import sharp, { type OverlayOptions, type Sharp } from 'sharp'
import type { Chance } from './chance.ts'

interface Size {
  width: number
  height: number
}

/** What a film makes of dark and bright: factors and offsets for red, green and blue. */
const films = [
  { gain: [1, 1, 1], lift: [0, 0, 0] },
  { gain: [0.94, 0.93, 0.89], lift: [12, 13, 18] },
  { gain: [1.05, 1, 0.92], lift: [3, 2, 8] },
  { gain: [0.95, 0.99, 0.96], lift: [5, 8, 9] },
  { gain: [1.08, 1.06, 1.02], lift: [-8, -8, -6] },
]

let grain: Promise<Buffer> | undefined

/** A tile of grain, made once. */
function grainTile() {
  const noise = { type: 'gaussian', mean: 128, sigma: 15 } as const
  grain ??= sharp({ create: { width: 224, height: 224, channels: 3, background: '#808080', noise } })
    .greyscale()
    .png()
    .toBuffer()
  return grain
}

/** Makes a photo of an image with `layers` on it: darker corners, sometimes light on the film, grain, and the film. */
export async function develop(image: Sharp, layers: OverlayOptions[], size: Size, chance: Chance): Promise<Buffer> {
  const { gain, lift } = chance.pick(films)
  return image
    .composite([
      ...layers,
      { input: Buffer.from(corners(size, chance)) },
      { input: await grainTile(), tile: true, blend: 'overlay' },
    ])
    .linear(gain, lift)
    .jpeg({ quality: 84 })
    .toBuffer()
}

function corners({ width, height }: Size, chance: Chance): string {
  const dark = chance.between(0.12, 0.32).toFixed(2)
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">
    <radialGradient id="corners" r=".78">
      <stop offset=".55" stop-opacity="0"/><stop offset="1" stop-opacity="${dark}"/>
    </radialGradient>
    ${chance.is(0.15) ? leak(chance) : ''}
    <rect width="100%" height="100%" fill="url(#corners)"/></svg>`
}

/** Light that fell on the film from one side. */
function leak(chance: Chance): string {
  const side = chance.pick(['x1="0" x2=".4"', 'x1="1" x2=".65"'])
  return `<linearGradient id="leak" ${side} y2=".1">
      <stop offset="0" stop-color="#ff7a3c" stop-opacity=".4"/>
      <stop offset=".45" stop-color="#ffb463" stop-opacity=".15"/>
      <stop offset="1" stop-color="#ffb463" stop-opacity="0"/>
    </linearGradient>
    <rect width="100%" height="100%" fill="url(#leak)"/>`
}
