import { outside } from '@/platform/outside'
import type { PoiLocation } from './LocationResult'
import type { MapLatLng } from './mapTypes'

/** A place as the map service finds it. */
export interface PoiRecord {
  title?: string
  address?: string
  latitude: number
  longitude: number
  province?: string
  city?: string
  citycode?: string
}

const askForPlaces = async (path: string, query: Record<string, string>) =>
  (await outside.ask<{ pois?: PoiRecord[] }>(`map/${path}/?${new URLSearchParams(query)}`)).pois

/** The map service. All its coordinates are those of Chinese maps (GCJ-02). */
export const mapSdk = {
  /** URL template of the map's tiles. */
  tileAddress: () => outside.address('map/tiles/{z}/{x}/{y}/'),

  /** Finds the place at a position. Without a position, the service estimates where the phone is. */
  async locate(position?: GeolocationCoordinates): Promise<PoiLocation | undefined> {
    const query = position ? `?lat=${position.latitude}&lon=${position.longitude}` : ''
    return (await outside.ask<{ location?: PoiLocation }>(`map/locate/${query}`)).location
  },

  /** Without a city it looks everywhere. */
  searchPlaces: (keyword: string, city = '') => askForPlaces('search', { keyword, city }),

  /** Nearest first. `radius` in metres. */
  placesAround: ({ latitude, longitude }: MapLatLng, radius: number, policy: string) =>
    askForPlaces('around', { latlng: `${latitude},${longitude}`, radius: String(Math.trunc(radius)), policy }),
}
