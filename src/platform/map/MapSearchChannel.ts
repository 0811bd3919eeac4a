import { attempt } from '@/core/attempt'
import type { LocationResult } from './LocationResult'
import { mapSdk } from './mapSdk'
import { MapLatLng } from './mapTypes'

/** The place that a name in a city means most likely. */
export async function searchFirstPlace(
  city: string,
  keyword: string,
  citycode?: string,
): Promise<LocationResult | undefined> {
  const [found] = (await attempt('searchFirstPlace', () => mapSdk.searchPlaces(keyword, city))) ?? []
  if (!found) return undefined
  const { title, address, latitude, longitude } = found
  return { title, address, position: new MapLatLng(latitude, longitude), city, citycode }
}
