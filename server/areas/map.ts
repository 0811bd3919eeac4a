/*
 * Answers requests for a location, a search, the surroundings of a point and map tiles. Query
 * values are cut to short texts and read as points or words, the map modules find the places, and
 * recordOf or locate shapes them for the phone. The handlers keep no state and write nothing. Only
 * the location request converts coordinates; the surroundings are looked up at the point as given.
 */
import gcoord from 'gcoord'
import type { LocalServer } from '../LocalServer.ts'
import { type Point, pointOf, readPoint } from '../map/distance.ts'
import { cityOf } from '../map/divisions.ts'
import { drawTile } from '../map/drawTile.ts'
import { type MapPlace, placesAround, searchPlaces } from '../map/findPlaces.ts'
import { cities } from '../map/places.ts'
import { regionAt } from '../map/regionAt.ts'
import { nameReach } from '../map/roughPlace.ts'

/** 断桥 in Hangzhou: the default for phones that send no location. */
const usualPlace = pointOf(cities.hangzhou.places[0]?.at ?? '')

type Query = Record<string, unknown>

/**
 * A query value can also be absent or a list; both become an empty text here.
 */
const textOf = (value: unknown) => (typeof value === 'string' ? value.trim().slice(0, 50) : '')

/** Browsers tell WGS-84, which is some 500 m off the coordinates of Chinese maps (GCJ-02). */
function toChineseMap({ latitude, longitude }: Point): Point {
  // gcoord takes and returns the longitude first, so the pair is swapped on the way in and again
  // on the way out.
  const [x, y] = gcoord.transform([longitude, latitude], gcoord.WGS84, gcoord.GCJ02)
  return { latitude: y, longitude: x }
}

function recordOf({ title, address, latitude, longitude, region }: MapPlace) {
  const city = cityOf(region)
  return { title, address, latitude, longitude, city: city.name, citycode: city.code, province: region.provinceName }
}

/** Names a point by the nearest place, and by the region that it lies in. */
function locate(point: Point) {
  const [nearest] = placesAround(point, nameReach)
  const region = regionAt(point)
  const city = region && cityOf(region)
  const district = region?.areaName ?? ''
  // The street is what follows the area's name in the nearest address: 西湖区北山街 split at 西湖区 gives
  // 北山街. The place's own area goes before the point's, as the two can differ near a border.
  return {
    type: 0,
    name: nearest?.title ?? '',
    address: nearest?.address ?? '',
    province: region?.provinceName ?? '',
    city: city?.name ?? '',
    district,
    citycode: city?.code ?? '',
    town: '',
    village: '',
    street: nearest?.address.split(nearest.region.areaName ?? district)[1] ?? '',
    number: '',
    ...point,
  }
}

const tileAge = 24 * 60 * 60

/** The stand-in of the map service. */
export function mapArea({ http }: LocalServer) {
  http.get('/outside/map/locate/', (request) => {
    const { lat, lon } = request.query as Query
    // If either coordinate is unreadable, the usual place is used, and it is not converted.
    const phone = readPoint(textOf(lat), textOf(lon))
    return { location: locate(phone ? toChineseMap(phone) : usualPlace) }
  })

  http.get('/outside/map/search/', (request) => {
    const { keyword, city } = request.query as Query
    return { pois: searchPlaces(textOf(keyword), textOf(city)).map(recordOf) }
  })

  http.get('/outside/map/around/', (request) => {
    const { latlng, radius } = request.query as Query
    const [latitude = '', longitude = ''] = textOf(latlng).split(',')
    const point = readPoint(latitude, longitude)
    // A radius that is absent, no number or 0 becomes 1000. An unreadable point gives an empty
    // list.
    return { pois: point ? placesAround(point, Number(textOf(radius)) || 1000).map(recordOf) : [] }
  })

  http.get('/outside/map/tiles/:zoom/:x/:y/', { config: { isFile: true } }, (request, reply) => {
    const { zoom, x, y } = request.params as Record<string, string>
    const place = [zoom, x, y].map(Number) as [number, number, number]
    // Each zoom level doubles the tiles per side: zoom 3 has 8, numbered 0 to 7. Parts that are no
    // numbers have become NaN, which the integer check turns down.
    const side = 2 ** place[0]
    const isTile = place.every(Number.isInteger) && place[0] >= 3 && place[0] <= 15
    if (!isTile || place[1] < 0 || place[2] < 0 || place[1] >= side || place[2] >= side) return reply.code(404).send()
    return reply
      .type('image/svg+xml')
      .header('cache-control', `public, max-age=${tileAge}`)
      .send(drawTile(...place))
  })
}
