import { MapLatLng } from '@/platform/map/mapTypes'

/** A place as records hold it: "120.148732,30.242489", longitude first. Undefined for any other text, and for "0,0". */
export function readPlace(text: string | undefined): MapLatLng | undefined {
  const parts = (text ?? '').split(',').map((part) => (part.trim() ? Number(part) : Number.NaN))
  const [longitude = 0, latitude = 0] = parts
  const isPlace = parts.length === 2 && parts.every(Number.isFinite) && (longitude !== 0 || latitude !== 0)
  return isPlace ? new MapLatLng(latitude, longitude) : undefined
}
