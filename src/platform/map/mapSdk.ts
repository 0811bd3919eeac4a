import type { PoiLocation } from './LocationResult'

/** The map service. The server stands in for it. */
export const mapSdk = {
  /** Its address. Set by src/app/connectServices.ts. */
  host: () => '',

  /** Names the place at a position. Without one it takes the place where it supposes the phone. */
  async locate(position?: GeolocationCoordinates): Promise<PoiLocation | undefined> {
    const query = position ? `?lat=${position.latitude}&lon=${position.longitude}` : ''
    const response = await fetch(`${mapSdk.host()}/outside/map/locate/${query}`, {
      signal: AbortSignal.timeout(15_000),
    })
    return (await response.json()).location
  },
}
