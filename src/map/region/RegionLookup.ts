import type { RegionRow, RegionTables } from './RegionTable'

export interface RegionNode {
  code: string
  name: string
  children: RegionNode[]
}

/** The provinces, with all that lies in them. */
export function buildRegions({ provinces, children }: RegionTables): RegionNode[] {
  const build = ([code, name]: RegionRow): RegionNode => ({ code, name, children: (children[code] ?? []).map(build) })
  return provinces.map(build)
}

/** What the region pickers return. As JSON it is the text that series keep. */
export interface RegionSelection {
  provinceName: string
  provinceId: string
  cityName?: string
  cityId?: string
  areaName?: string
  areaId?: string
}

type Choice = Pick<RegionNode, 'code' | 'name'>

export const RegionSelection = {
  fromChoice(province: Choice, city?: Choice, area?: Choice): RegionSelection {
    // Only the whole of 台湾省 can be chosen.
    const isWhole = province.code === '710000'
    return {
      provinceName: province.name,
      provinceId: province.code,
      ...(city && !isWhole && { cityName: city.name, cityId: city.code }),
      ...(area && !isWhole && { areaName: area.name, areaId: area.code }),
    }
  },
}
