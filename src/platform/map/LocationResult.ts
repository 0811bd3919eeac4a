import type { MapLatLng } from './mapTypes'

/** Where the phone is, as the map service tells it. */
export interface PoiLocation {
  name?: string
  address?: string
  province?: string
  city?: string
  /** The six digits of the city in the national list of administrative divisions. */
  citycode?: string
  district?: string
  town?: string
  village?: string
  street?: string
  number?: string
  latitude: number
  longitude: number
}

/** A place that pages pass on: the phone's own, or one that was chosen. */
export interface LocationResult {
  position?: MapLatLng
  address?: string
  title?: string
  city?: string
  citycode?: string
}
