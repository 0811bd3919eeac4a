import { pointOf } from './distance.ts'
import { knownPlacesAround } from './findPlaces.ts'
import { isKnownPlace, regionAt } from './regionAt.ts'
import { readShapes } from './shapes.ts'

/** Metres around a known place in which phones show its name. */
export const nameReach = 1000

/**
 * Privacy: rounds the place of an entry to the name that its author sees, which is that of a known place or of the district. Phones send
 * their place to the metre, and that may be the user's home. `0,0` means no place.
 */
export function roughPlace(place: string): string {
  if (place === '0,0' || !/^-?\d{1,3}(\.\d+)?,-?\d{1,2}(\.\d+)?$/.test(place)) return '0,0'
  const point = pointOf(place)
  const [named] = knownPlacesAround(point, nameReach)
  if (named) return `${named.longitude},${named.latitude}`
  const { areaId, cityId } = regionAt(point) ?? {}
  const district = readShapes().districts.features.find(({ id }) => String(id) === (areaId ?? cityId))
  // Abroad no district is known: round to some ten kilometres.
  const { longitude, latitude } = point
  return (district?.properties.at ?? [longitude, latitude].map((degrees) => degrees.toFixed(1))).join(',')
}

/** A cheap check whether a place comes from `roughPlace`: it is a known place, or has few digits. Phones send more digits. */
export const isRough = (place: string) =>
  /^-?\d{1,3}(\.\d{1,4})?,-?\d{1,2}(\.\d{1,4})?$/.test(place) || isKnownPlace(pointOf(place))
