import { isWholeRegion } from '../../src/agreed/isWholeRegion.ts'
import type { Region } from '../tables/series.ts'
import { stemOf } from './divisions.ts'

/** 海外 (abroad): in no other region, though its code begins like Beijing's. */
export const abroad = '1000000'

/** The code of the smallest region that was chosen. Names decide, because 全天津市 (all of Tianjin) has the code of a district. */
export function codeOf({ provinceId, cityName, cityId, areaName, areaId }: Region): string {
  if (areaId && areaName && !isWholeRegion(areaName)) return areaId
  if (cityId && cityName && !isWholeRegion(cityName)) return cityId
  return provinceId
}

/** Whether one region lies in the other, or both are the same. */
export function isSameRegion(one: string, other: string): boolean {
  if (one === abroad || other === abroad) return one === other
  const [stem, otherStem] = [stemOf(one), stemOf(other)]
  return stem.startsWith(otherStem) || otherStem.startsWith(stem)
}
