import { AppLogger } from '@/core/AppLogger'
import { ConnectivityMonitor } from '@/platform/ConnectivityMonitor'
import type { LocationResult, PoiLocation } from './LocationResult'
import { mapSdk } from './mapSdk'
import { MapLatLng } from './mapTypes'

/** Milliseconds after which an unanswered permission question counts as a refusal. */
const answerTime = 30_000

/** Asks the browser, which asks the user for permission. Undefined if the browser cannot tell, as over plain http. */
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
  /** Undefined if the user refuses. */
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

const endsOfCities = ['市', '盟', '州', '地区']

const lastOf = (text: string, signs: string[]) => Math.max(...signs.map((sign) => text.lastIndexOf(sign)))

/** The city in an address: 深圳市 in 广东省深圳市南山区. Without a province before it, it comes without its 市. */
export function cityFromAddress(address = ''): string {
  const end = endsOfCities.find((sign) => address.includes(sign))
  if (!end) return ''
  const name = address.slice(0, address.indexOf(end))
  const province = lastOf(name, ['省', '区'])
  if (province <= 0) return name
  const city = name.slice(province + 1)
  // 伊宁市 lies in 伊犁哈萨克自治州. In 广州市 the character 州 belongs to the name.
  const prefecture = end === '市' ? lastOf(city, ['州', '盟', '区']) : -1
  return (prefecture > 0 && prefecture < city.length - 1 ? city.slice(prefecture + 1) : city) + end
}
