import { expect, it } from 'vitest'
import { placeText } from './placeText'

it.each([
  ['浙江省', '杭州市', '西湖区', '浙江省杭州市·西湖区'],
  ['浙江省', '杭州市', '全杭州市', '浙江省杭州市'],
  ['安徽省', '滁州市', '全椒县', '安徽省滁州市·全椒县'],
  ['浙江省', '全浙江省', undefined, '浙江省'],
  ['海外', '海外', undefined, '海外'],
  ['上海市', '', '', '上海市'],
  ['北京市', '北京城区', '东城区', '北京市·东城区'],
  ['重庆市', '市辖区', '全市辖区', '重庆市'],
  [undefined, undefined, undefined, ''],
])('writes %s %s %s', (provinceName, cityName, areaName, text) => {
  expect(placeText({ provinceName, cityName, areaName })).toBe(text)
})
