import { attempt } from '@/core/attempt'
import type { LocationResult } from './LocationResult'
import { mapSdk, type PoiRecord } from './mapSdk'
import { MapLatLng } from './mapTypes'

/** A place that the map service has found. */
export interface MapPlace extends LocationResult {
  position: MapLatLng
  province?: string
}

function readPlaces(pois: PoiRecord[] | undefined): MapPlace[] {
  if (!Array.isArray(pois)) throw new Error('The map service gives no places')
  return pois
    .filter(({ latitude, longitude }) => Number.isFinite(latitude) && Number.isFinite(longitude))
    .map(({ latitude, longitude, ...names }) => ({ ...names, position: new MapLatLng(latitude, longitude) }))
}

/** Looks for places. It fails when there is no answer. */
export const MapSearchChannel = {
  /** Without a city it searches Beijing first, and everywhere if it finds nothing there. */
  async searchPoi(keyword: string, city?: string): Promise<MapPlace[]> {
    const places = readPlaces(await mapSdk.searchPlaces(keyword, city ?? '北京'))
    return places.length > 0 || city !== undefined ? places : readPlaces(await mapSdk.searchPlaces(keyword))
  },

  /** What lies around a position, nearest first. `radius` in metres. */
  async reverseGeocode(position: MapLatLng, radius = 1000, policy = 'default'): Promise<MapPlace[]> {
    return readPlaces(await mapSdk.placesAround(position, radius, policy))
  },
}

/** The first search result for a name in a city. */
export async function searchFirstPlace(
  city: string,
  keyword: string,
  citycode?: string,
): Promise<LocationResult | undefined> {
  const [found] = (await attempt('searchFirstPlace', () => MapSearchChannel.searchPoi(keyword, city))) ?? []
  return found && { title: found.title, address: found.address, position: found.position, city, citycode }
}
