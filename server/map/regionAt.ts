import type { Region } from '../tables/series.ts'
import { type Point, pointOf } from './distance.ts'
import { regionOf } from './divisions.ts'
import { cities } from './places.ts'
import { readShapes, type Shape } from './shapes.ts'

const keyOf = ({ latitude, longitude }: Point) => `${latitude},${longitude}`

/** The region of a known place comes from its address: some lie just beyond the border of that district. */
const knownPlaces = new Map(
  Object.values(cities).flatMap(({ places }) => places.map(({ at, region }) => [keyOf(pointOf(at)), region])),
)

export const isKnownPlace = (point: Point) => knownPlaces.has(keyOf(point))

const cellOf = (longitude: number, latitude: number) => `${Math.floor(longitude)},${Math.floor(latitude)}`

const ringsOf = ({ geometry }: Shape) =>
  geometry.type === 'Polygon' ? geometry.coordinates : geometry.coordinates.flat()

let cells: Map<string, Shape[]> | undefined

/** The districts that touch each square degree. */
function readCells(): Map<string, Shape[]> {
  const found = new Map<string, Set<Shape>>()
  for (const district of readShapes().districts.features) {
    for (const ring of ringsOf(district)) {
      const longitudes = ring.map(([longitude]) => Math.floor(longitude as number))
      const latitudes = ring.map(([, latitude]) => Math.floor(latitude as number))
      for (let x = Math.min(...longitudes); x <= Math.max(...longitudes); x++) {
        for (let y = Math.min(...latitudes); y <= Math.max(...latitudes); y++) {
          const cell = cellOf(x, y)
          found.set(cell, (found.get(cell) ?? new Set()).add(district))
        }
      }
    }
  }
  return new Map([...found].map(([cell, districts]) => [cell, [...districts]]))
}

/** Ray casting: a point is inside if a line from it to the east crosses the border an odd number of times. */
function isWithin(x: number, y: number, district: Shape): boolean {
  let isInside = false
  for (const ring of ringsOf(district)) {
    let [lastX, lastY] = ring.at(-1) as [number, number]
    for (const [nextX, nextY] of ring as [number, number][]) {
      const isCrossed = nextY > y !== lastY > y && x < ((lastX - nextX) * (y - nextY)) / (lastY - nextY) + nextX
      if (isCrossed) isInside = !isInside
      lastX = nextX
      lastY = nextY
    }
  }
  return isInside
}

/** Offsets around a point, in degrees. A beach may lie outside of the coast, which is drawn with few lines. */
const around = [0.01, 0.03].flatMap((distance) =>
  [0, 1, 2, 3, 4, 5, 6, 7].map((turn) => {
    const angle = (turn * Math.PI) / 4
    return [distance * Math.cos(angle), distance * Math.sin(angle)] as const
  }),
)

/**
 * The region at a point, down to its district; undefined abroad and at sea. Phones, places nearby and works all use it, so that they agree.
 */
export function regionAt(point: Point): Region | undefined {
  const known = knownPlaces.get(keyOf(point))
  if (known) return known
  cells ??= readCells()
  for (const [east, north] of [[0, 0] as const, ...around]) {
    const x = point.longitude + east
    const y = point.latitude + north
    const district = cells.get(cellOf(x, y))?.find((district) => isWithin(x, y, district))
    if (district) return regionOf(String(district.id))
  }
  return undefined
}
