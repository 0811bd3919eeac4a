import type { RegionTables } from './RegionTable'

export interface RegionNode {
  code: string
  name: string
  children: RegionNode[]
}

/** Makes trees of a set of regions. */
export class RegionLookup {
  constructor(private readonly tables: RegionTables) {}

  /** The provinces alone: `regionByCode` knows what lies in them. */
  get regions(): RegionNode[] {
    return this.tables.provinces.map(([code, name]) => ({ code, name, children: [] }))
  }

  /** The whole province that is or holds the region of this code. */
  regionByCode(code: string): RegionNode | undefined {
    const { provinces, children } = this.tables
    const province = provinces.find(([other]) => other === code)
    if (province) return { code, name: province[1], children: this.within(code) }
    const [parent] = Object.entries(children).find(([, rows]) => rows.some(([child]) => child === code)) ?? []
    return parent === undefined ? undefined : this.regionByCode(parent)
  }

  private within(code: string): RegionNode[] {
    return (this.tables.children[code] ?? []).map(([child, name]) => ({
      code: child,
      name,
      children: this.within(child),
    }))
  }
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
