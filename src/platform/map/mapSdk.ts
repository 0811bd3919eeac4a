import { outside } from '@/platform/outside'
import type { PoiLocation } from './LocationResult'

/** The map service. */
export const mapSdk = {
  /** Names the place at a position. Without one it takes the place where it supposes the phone. */
  async locate(position?: GeolocationCoordinates): Promise<PoiLocation | undefined> {
    const query = position ? `?lat=${position.latitude}&lon=${position.longitude}` : ''
    return (await outside.ask<{ location?: PoiLocation }>(`map/locate/${query}`)).location
  },
}
