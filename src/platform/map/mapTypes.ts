/** A position in degrees. Values off the globe are corrected: the latitude is clamped, the longitude wraps around. */
export class MapLatLng {
  readonly latitude: number
  readonly longitude: number

  constructor(latitude: number, longitude: number) {
    this.latitude = Math.min(Math.max(latitude, -90), 90)
    const isWithin = longitude >= -180 && longitude < 180
    this.longitude = isWithin ? longitude : ((((longitude + 180) % 360) + 360) % 360) - 180
  }
}

/** The part of the world that a map shows. */
export interface MapCameraPosition {
  target: MapLatLng
  /** 3 shows all of China, 15 a neighbourhood. */
  zoom: number
}
