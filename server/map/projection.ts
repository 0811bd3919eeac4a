import type { Point } from './distance.ts'

/** In pixels. As in all web maps (Web Mercator), the world is a square that is cut into tiles. */
export const tileSize = 256

/** In pixels of the whole world, from its upper left corner. */
export function pixelOf({ latitude, longitude }: Point, zoom: number): { x: number; y: number } {
  const world = tileSize * 2 ** zoom
  const sine = Math.sin((latitude * Math.PI) / 180)
  return {
    x: world * (longitude / 360 + 0.5),
    y: world * (0.5 - Math.log((1 + sine) / (1 - sine)) / (4 * Math.PI)),
  }
}
