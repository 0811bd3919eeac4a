/** A place on the earth in degrees. However it was given, it lies on the globe. */
export class MapLatLng {
  readonly latitude: number
  readonly longitude: number

  constructor(latitude: number, longitude: number) {
    this.latitude = Math.min(Math.max(latitude, -90), 90)
    const isWithin = longitude >= -180 && longitude < 180
    this.longitude = isWithin ? longitude : ((((longitude + 180) % 360) + 360) % 360) - 180
  }
}

/** Where a map looks. */
export interface MapCameraPosition {
  target: MapLatLng
  /** 3 shows all of China, 15 a neighbourhood. */
  zoom: number
}
