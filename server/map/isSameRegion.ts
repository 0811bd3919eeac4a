import { isWholeRegion } from '../../src/agreed/isWholeRegion.ts'
import type { Region } from '../tables/series.ts'
import { stemOf } from './divisions.ts'

/** 海外: part of nothing, though its code begins like Beijing's. */
export const abroad = '1000000'

/** The code of the deepest level that was chosen. By its name, for 全天津市 has the code of a district. */
export function codeOf({ provinceId, cityName, cityId, areaName, areaId }: Region): string {
  if (areaId && areaName && !isWholeRegion(areaName)) return areaId
  if (cityId && cityName && !isWholeRegion(cityName)) return cityId
  return provinceId
}

/** One lies in the other, whichever is the larger. */
export function isSameRegion(one: string, other: string): boolean {
  if (one === abroad || other === abroad) return one === other
  const [stem, otherStem] = [stemOf(one), stemOf(other)]
  return stem.startsWith(otherStem) || otherStem.startsWith(stem)
}
