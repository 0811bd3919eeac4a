/*
 * Checks when cityOfRegion answers with the city, with the province instead, or with an empty
 * text.
 */
import { expect, it } from 'vitest'
import { cityOfRegion } from './cityOfRegion'

it.each([
  ['浙江省', '杭州市', '杭州市'],
  ['浙江省', '全浙江省', '浙江省'],
  ['北京市', '北京城区', '北京市'],
  ['重庆市', '县', '重庆市'],
  ['新疆维吾尔自治区', '自治区直辖县级行政区划', '新疆维吾尔自治区'],
  ['海外', '海外', ''],
])('names a city that the map knows: %s %s', (provinceName, cityName, city) => {
  expect(cityOfRegion({ provinceName, cityName })).toBe(city)
})
