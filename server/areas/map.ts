import type { LocalServer } from '../app.ts'
import { distanceBetween, type Point, pointOf } from '../map/distance.ts'
import { cities } from '../seeds/places.ts'

const places = Object.values(cities).flatMap(({ region, places }) => places.map((place) => ({ region, ...place })))

/** 断桥, in Hangzhou: where a phone is that does not say where it is. */
const usualPlace: Point = { latitude: 30.242489, longitude: 120.148732 }

/** The stand-in of the map service. */
export function mapArea({ http }: LocalServer) {
  http.get('/outside/map/locate/', (request) => {
    const { lat, lon } = request.query as Record<string, string | undefined>
    const given: Point = { latitude: Number(lat ?? Number.NaN), longitude: Number(lon ?? Number.NaN) }
    const here = Number.isFinite(given.latitude + given.longitude) ? given : usualPlace
    const distances = places.map((place) => distanceBetween(here, pointOf(place.at)))
    const { region, name, address } = places[distances.indexOf(Math.min(...distances))] as (typeof places)[number]
    const city = region.cityName ?? region.provinceName
    const [, district = '', street = ''] =
      /^(.+?[区县市])(.*)/.exec(address.replace(region.provinceName, '').replace(city, '')) ?? []
    return {
      location: {
        type: 0,
        name: name.replace(city, ''),
        address,
        province: region.provinceName,
        city,
        district,
        citycode: region.cityId ?? region.provinceId,
        town: '',
        village: '',
        street,
        number: '',
        ...here,
      },
    }
  })
}
