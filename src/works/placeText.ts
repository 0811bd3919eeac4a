import { isNoCity } from '@/map/region/cityOfRegion'
import type { AreaInfo } from '@/models/AreaInfo'

type Region = Pick<AreaInfo, 'provinceName' | 'cityName' | 'areaName'>

/** Counties whose names really begin with 全. Elsewhere it means the whole of the level above. */
const counties = ['全椒县', '全南县', '全州县']

const isWhole = (name: string) => name.startsWith('全') && !counties.includes(name)

/** Where a series is offered: 浙江省杭州市·西湖区. */
export function placeText({ provinceName = '', cityName = '', areaName = '' }: Region = {}): string {
  if (!cityName || cityName === '海外' || isWhole(cityName)) return provinceName
  return provinceName + (isNoCity(cityName) ? '' : cityName) + (areaName && !isWhole(areaName) ? `·${areaName}` : '')
}
