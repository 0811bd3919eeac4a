/** Whether an entry between a province and its districts is no city, such as 市辖区. Texts leave it out: 重庆市, not 重庆市市辖区. */
export const isNoCity = (name: string) => /^全|城区$|^市辖区$|^县$|直辖县级行政区划$/.test(name)

/** The city as people call it, and as the map finds it: for 上海市 and the whole of 浙江省 that is the province. */
export function cityOfRegion({ provinceName = '', cityName = '' }: { provinceName?: string; cityName?: string } = {}) {
  if (provinceName === '海外') return ''
  return cityName && !isNoCity(cityName) ? cityName : provinceName
}
