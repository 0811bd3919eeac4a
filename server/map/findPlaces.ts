import { findByWords, signs } from '../search/findByWords.ts'
import type { Region } from '../tables/series.ts'
import { distanceBetween, type Point, pointOf } from './distance.ts'
import { cityOf, nameOf, regionOf } from './divisions.ts'
import { cities } from './places.ts'
import { regionAt } from './regionAt.ts'
import { readShapes } from './shapes.ts'

/** A place as the map service tells it. */
export interface MapPlace extends Point {
  title: string
  address: string
  region: Region
}

const knownPlaces: MapPlace[] = Object.values(cities).flatMap(({ places }) =>
  places.map(({ name, address, at, region }) => ({ title: name, address, region, ...pointOf(at) })),
)

const addressOf = ({ provinceName, areaName = '', ...region }: Region) => {
  const city = cityOf({ provinceName, ...region }).name
  return provinceName + (city === provinceName ? '' : city) + areaName
}

/** 杭州 and 杭州市 are the same place, and so are 陵水 and 陵水黎族自治县. */
const withoutKind = (name: string) => (name.length > 2 ? name.replace(/((.族)+自治|林)?[省市区县]$/, '') : name)

/** Cities, provinces and districts of that name. Exact matches come first: 长沙县 is not 长沙市. */
function areasNamed(name: string): MapPlace[] {
  const { provinces, cities, districts } = readShapes()
  // A city like 北京市 is a province, too.
  const areas = new Map(
    [cities, provinces, districts].flatMap(({ features }) => features.map((area) => [area.id, area])),
  )
  return [...areas.values()]
    .flatMap(({ id, properties: { at, name: short } }) => {
      const title = nameOf(String(id))
      const isMeant = title && (withoutKind(title) === withoutKind(name) || short === name)
      if (!isMeant || !at) return []
      const region = regionOf(String(id))
      const [longitude, latitude] = at
      return [{ title, address: addressOf(region), region, latitude, longitude }]
    })
    .sort((one, other) => Number(other.title === name) - Number(one.title === name))
}

/** 仙桃市 is a city to people, though it lies right below its province. */
const isIn = (city: string) => (place: MapPlace) => {
  const { provinceName, cityName = '', areaName = '' } = place.region
  const names = [cityOf(place.region).name, provinceName, ...(cityName.includes('直辖') ? [areaName] : [])]
  return names.some((name) => name.startsWith(withoutKind(city)))
}

/** Searches places. First regions of that name, then places whose name fits, then places whose address fits. */
export function searchPlaces(text: string, city: string): MapPlace[] {
  const words = text.split(signs).filter(Boolean)
  if (words.length === 0) return []
  const isNamed = ({ title }: MapPlace) => Number(words.some((word) => title.includes(word)))
  const places = findByWords(knownPlaces, words, ({ title, address }) => `${title}\n${address}`)
    // A search for 杭州东站 must not find all places in 杭州.
    .filter(({ fit }) => fit >= words.length / 2)
    .sort((one, other) => other.fit - one.fit || isNamed(other.thing) - isNamed(one.thing))
    .map(({ thing }) => thing)
  return [...areasNamed(words.join('')), ...places].filter(isIn(city)).slice(0, 50)
}

/** Nearest first. `radius` in metres. */
export const knownPlacesAround = (point: Point, radius: number): MapPlace[] =>
  knownPlaces
    .map((place) => ({ place, distance: distanceBetween(point, place) }))
    .filter(({ distance }) => distance * 1000 <= radius)
    .sort((one, other) => one.distance - other.distance)
    .slice(0, 20)
    .map(({ place }) => place)

/** Known places nearby. If there are none, the district stands for them. */
export function placesAround(point: Point, radius: number): MapPlace[] {
  const near = knownPlacesAround(point, radius)
  const region = regionAt(point)
  if (near.length || !region) return near
  const { latitude, longitude } = point
  const name = region.areaName ?? cityOf(region).name
  return [{ title: `${name}附近`, address: addressOf(region), region, latitude, longitude }]
}
