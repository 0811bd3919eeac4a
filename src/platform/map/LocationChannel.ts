import { AppLogger } from '@/core/AppLogger'
import { ConnectivityMonitor } from '@/platform/ConnectivityMonitor'
import type { LocationResult, PoiLocation } from './LocationResult'
import { mapSdk } from './mapSdk'
import { MapLatLng } from './mapTypes'

/** Whoever leaves the browser's question alone has not agreed. */
const answerTime = 30_000

/** Asks the browser, which asks the user. Nothing: it cannot tell, as on plain http. */
function browserPosition(): Promise<GeolocationCoordinates | 'refused' | undefined> {
  if (!window.isSecureContext || !window.navigator.geolocation) return Promise.resolve(undefined)
  return new Promise((resolve) => {
    setTimeout(resolve, answerTime, 'refused')
    window.navigator.geolocation.getCurrentPosition(
      ({ coords }) => resolve(coords),
      ({ code, PERMISSION_DENIED }) => resolve(code === PERMISSION_DENIED ? 'refused' : undefined),
      { timeout: 8000, maximumAge: 60_000 },
    )
  })
}

export const LocationChannel = {
  /** Nothing when the user refuses. */
  async currentLocation(): Promise<PoiLocation | undefined> {
    const position = await browserPosition()
    return position === 'refused' ? undefined : mapSdk.locate(position)
  },
}

/** Where the phone is. Without a connection there is no result, after a refusal an empty one. */
export async function getCurrentLocation(): Promise<LocationResult | undefined> {
  if (ConnectivityMonitor.lastResult === 'none') return undefined
  try {
    const found = await LocationChannel.currentLocation()
    if (!found) return {}
    const { latitude, longitude, address, name, city, citycode } = found
    return { position: new MapLatLng(latitude, longitude), address, title: name, city, citycode }
  } catch (error) {
    AppLogger.warning(error, 'getCurrentLocation')
    return undefined
  }
}
