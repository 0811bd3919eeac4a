/**
 * Reads points from text and measures the distance between two of them, with both coordinates in
 * degrees.
 */
export interface Point {
  latitude: number
  longitude: number
}

/** Reads `120.148732,30.242489`: longitude first. */
export function pointOf(place: string): Point {
  const [longitude = 0, latitude = 0] = place.split(',').map(Number)
  return { latitude, longitude }
}

/** Undefined for what is no point on earth. */
export function readPoint(latitude: string, longitude: string): Point | undefined {
  // `Number('')` is 0, which would put an empty field on the equator; as NaN it fails both
  // comparisons below.
  const point = { latitude: Number(latitude || Number.NaN), longitude: Number(longitude || Number.NaN) }
  const isOnEarth = Math.abs(point.latitude) <= 90 && Math.abs(point.longitude) <= 180
  return isOnEarth ? point : undefined
}

const earthRadius = 6371

/** In kilometres, as the crow flies. */
export function distanceBetween(one: Point, other: Point): number {
  const radians = (degrees: number) => (degrees * Math.PI) / 180
  // The haversine formula, which stays exact for points close together. One degree of latitude
  // gives about 111.2 km.
  const half = (angle: number) => Math.sin(radians(angle) / 2) ** 2
  const share =
    half(one.latitude - other.latitude) +
    Math.cos(radians(one.latitude)) * Math.cos(radians(other.latitude)) * half(one.longitude - other.longitude)
  return 2 * earthRadius * Math.asin(Math.sqrt(share))
}
