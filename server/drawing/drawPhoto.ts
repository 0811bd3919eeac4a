/*
 * Makes a photo from a background plate: cuts out a part, scales it, mirrors about half of them,
 * and passes it to `develop` with the figure, if there is one. Horizon and shore begin as shares
 * of the plate's height, become plate pixels for the cut, and then picture pixels for the figure.
 */
import sharp from 'sharp'
import { Chance } from './chance.ts'
import { develop } from './develop.ts'
import { type Ground, type GroundName, grounds } from './grounds.ts'
import type { PhotoPlan } from './photoPlan.ts'
import { placeFigure } from './placeFigure.ts'
import { plateFile } from './plateFile.ts'

interface Size {
  width: number
  height: number
}

/** Takes the photo of a plan: `name` decides on cut, side, clothes and film. */
export async function drawPhoto(name: string, { plate, figure }: PhotoPlan, size: Size): Promise<Buffer> {
  const chance = new Chance(name)
  const source = sharp(plateFile(`${plate}.jpg`))
  const { width, height } = await source.metadata()
  const place = plate in grounds ? (plate as GroundName) : undefined
  const ground: Ground | undefined = place && grounds[place]
  const horizon = ground && ground.horizon * height
  const shore = figure && ground?.shore && ground.shore * height
  const cut = cutOf({ width, height }, size, chance, horizon, shore)
  const image = source.extract(cut)
  if (cut.width !== size.width || cut.height !== size.height) image.resize({ ...size, fit: 'fill', kernel: 'cubic' })
  if (chance.is(0.5)) image.flop()
  // A figure planned on a plate that is no ground, such as `skyline`, is left out here.
  if (!figure || !place || horizon === undefined) return develop(image, [], size, chance)
  // From plate to picture pixels: in a cut 800 high from 100 down, 500 lies halfway, at 240 of
  // 480.
  const inFrame = (distance: number) => ((distance - cut.top) / cut.height) * size.height
  const frame = { ...size, horizon: inFrame(horizon), shore: inFrame(shore ?? horizon) }
  return develop(image, await placeFigure(figure, place, frame, chance), size, chance)
}

/** A part in the proportions asked for, with the horizon a little above its middle, but never without the shore. */
function cutOf(plate: Size, size: Size, chance: Chance, horizon?: number, shore?: number) {
  const ratio = size.width / size.height
  // Some are closer views. The others keep the sharpness of the plate.
  const closer = chance.is(0.3) ? chance.between(0.72, 0.9) : 1
  const part = shore === undefined ? closer : 1
  const width = Math.round(Math.min(plate.width, plate.height * ratio) * part)
  const height = Math.round(Math.min(plate.height, plate.width / ratio) * part)
  const best = horizon === undefined ? (plate.height - height) / 2 : horizon - height * chance.between(0.36, 0.48)
  // Keeps the lower edge below the shore: with a shore at 820, it lies at 869 or further down.
  const top = shore === undefined ? best : Math.max(best, shore * 1.06 - height)
  return {
    left: Math.floor((plate.width - width) * (horizon === undefined ? chance.between(0.35, 0.65) : chance.next())),
    top: Math.floor(Math.min(Math.max(top, 0), plate.height - height)),
    width,
    height,
  }
}
