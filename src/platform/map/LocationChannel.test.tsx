/*
 * Follows `getCurrentLocation` from the browser's answer to its result, with the geolocation call
 * and the map service both replaced.
 */
import { expect, it, vi } from 'vitest'
import { getCurrentLocation } from './LocationChannel'
import { mapSdk } from './mapSdk'

const here = { latitude: 31.2, longitude: 121.4 } as GeolocationCoordinates
const supposed = { latitude: 30.24, longitude: 120.14 }

type Outcome = Parameters<Geolocation['getCurrentPosition']>

// Code 2 differs from `PERMISSION_DENIED`, so the service is asked without a position and its
// estimate counts. Code 1 equals it, and the result is empty.
it.each([
  ['knows the position', ([onPosition]: Outcome) => onPosition({ coords: here } as GeolocationPosition), here],
  [
    'does not know the position',
    ([, onError]: Outcome) => onError?.({ code: 2, PERMISSION_DENIED: 1 } as GeolocationPositionError),
    supposed,
  ],
  [
    'has no permission',
    ([, onError]: Outcome) => onError?.({ code: 1, PERMISSION_DENIED: 1 } as GeolocationPositionError),
    undefined,
  ],
])('returns what is known of the location when the browser %s', async (_, answer, position) => {
  vi.spyOn(window.navigator.geolocation, 'getCurrentPosition').mockImplementation((...outcome) => answer(outcome))
  // Given coordinates override the supposed ones; undefined spreads to nothing and leaves the
  // estimate.
  vi.spyOn(mapSdk, 'locate').mockImplementation(async (given) => ({ ...supposed, ...given }))
  expect(await getCurrentLocation()).toEqual(position ? expect.objectContaining({ position }) : {})
})
