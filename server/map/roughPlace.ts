import { pointOf } from './distance.ts'
import { knownPlacesAround } from './findPlaces.ts'
import { isKnownPlace, regionAt } from './regionAt.ts'
import { readShapes } from './shapes.ts'

/** So far around a place phones go by its name, in metres. */
export const nameReach = 1000

/**
 * Where an entry says that it is, no finer than the name that its author reads: the place of that name, or the middle of the district.
 * Phones tell where they are to the metre, and that may be a home. `0,0` stands for no place.
 */
export function roughPlace(place: string): string {
  if (place === '0,0' || !/^-?\d{1,3}(\.\d+)?,-?\d{1,2}(\.\d+)?$/.test(place)) return '0,0'
  const point = pointOf(place)
  const [named] = knownPlacesAround(point, nameReach)
  if (named) return `${named.longitude},${named.latitude}`
  const { areaId, cityId } = regionAt(point) ?? {}
  const district = readShapes().districts.features.find(({ id }) => String(id) === (areaId ?? cityId))
  // Abroad no district is known: some ten kilometres.
  const { longitude, latitude } = point
  return (district?.properties.at ?? [longitude, latitude].map((degrees) => degrees.toFixed(1))).join(',')
}

/** Tells quickly what comes from `roughPlace`: places with a name, and others with few digits. Phones tell more of them. */
export const isRough = (place: string) =>
  /^-?\d{1,3}(\.\d{1,4})?,-?\d{1,2}(\.\d{1,4})?$/.test(place) || isKnownPlace(pointOf(place))
