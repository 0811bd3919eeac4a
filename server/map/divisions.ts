import { readFileSync } from 'node:fs'
import type { Region } from '../tables/series.ts'

type Row = readonly [code: string, name: string]

interface Table {
  provinces: Row[]
  /** By the code of the level above. */
  children: Record<string, Row[]>
}

const file = new URL('../../assets/data/divisions.json', import.meta.url)
const { provinces, children } = JSON.parse(readFileSync(file, 'utf8')) as Table

const names = new Map([...provinces, ...Object.values(children).flat()].map(([code, name]) => [code, name]))

export const nameOf = (code: string) => names.get(code)

/** The digits that a region's code shares with all regions within: 33 of 330000, 3301 of 330100. */
export const stemOf = (code: string) => code.replace(/(00)+$/, '')

/** The districts of a province or city. */
export function districtsIn(code: string): Row[] {
  return [...names].filter(([district]) => district.startsWith(stemOf(code)) && !/00$/.test(district))
}

/** The provinces and cities whose names stand in a text, with 市 or without: 杭州汉服. */
export function citiesIn(text: string): string[] {
  return [...names].flatMap(([code, name]) => {
    const isCity = code.endsWith('00') && !isNoCity(name)
    return isCity && text.includes(name.replace(/(?<=..)[省市]$/, '')) ? [code] : []
  })
}

/** All levels of a district, a city or a province. */
export function regionOf(code: string): Region {
  const provinceId = `${code.slice(0, 2)}0000`
  const cityId = `${code.slice(0, 4)}00`
  const cityName = cityId === provinceId ? undefined : names.get(cityId)
  const areaName = code === cityId ? undefined : names.get(code)
  return {
    provinceName: names.get(provinceId) ?? '',
    provinceId,
    ...(cityName && { cityName, cityId }),
    ...(areaName && { areaName, areaId: code }),
  }
}

/** Not real cities: under such names the table groups districts without a city. */
const isNoCity = (name: string) => /城区$|^市辖区$|^县$|直辖县级行政区划$/.test(name)

/** The city as people call it, which for 上海市 is the province. */
export function cityOf({ cityName, cityId, provinceName, provinceId }: Region): { name: string; code: string } {
  if (!cityName || !cityId || isNoCity(cityName)) return { name: provinceName, code: provinceId }
  return { name: cityName, code: cityId }
}
