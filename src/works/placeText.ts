import { isWholeRegion } from '@/agreed/isWholeRegion'
import { isNoCity } from '@/map/region/cityOfRegion'
import type { AreaInfo } from '@/models/AreaInfo'

type Region = Pick<AreaInfo, 'provinceName' | 'cityName' | 'areaName'>

/** Where a series is offered: 浙江省杭州市·西湖区. */
export function placeText({ provinceName = '', cityName = '', areaName = '' }: Region = {}): string {
  if (!cityName || cityName === '海外' || isWholeRegion(cityName)) return provinceName
  return (
    provinceName + (isNoCity(cityName) ? '' : cityName) + (areaName && !isWholeRegion(areaName) ? `·${areaName}` : '')
  )
}
