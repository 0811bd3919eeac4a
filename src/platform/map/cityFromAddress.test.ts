/*
 * Checks `cityFromAddress` on addresses with and without a province, on prefectures and on empty
 * input.
 */
import { expect, it } from 'vitest'
import { cityFromAddress } from './LocationChannel'

// Nothing precedes the city in 广州市天河区, so 市 is dropped; after 广东省 it stays.
it.each([
  ['北京市朝阳区建国路', '北京'],
  ['广州市天河区', '广州'],
  ['广东省深圳市南山区科技园', '深圳市'],
  ['江苏省苏州市姑苏区', '苏州市'],
  ['新疆维吾尔自治区伊犁哈萨克自治州伊宁市', '伊宁市'],
  ['内蒙古自治区锡林郭勒盟锡林浩特市', '锡林浩特市'],
  ['内蒙古自治区锡林郭勒盟', '锡林郭勒盟'],
  ['四川省阿坝藏族羌族自治州', '阿坝藏族羌族自治州'],
  ['西藏自治区阿里地区', '阿里地区'],
  ['香港特别行政区', ''],
  ['浙江省杭州市', '杭州市'],
  ['广东省广州市', '广州市'],
  ['上海市浦东新区', '上海'],
  ['', ''],
  [undefined, ''],
])('finds the city in %s', (address, city) => {
  expect(cityFromAddress(address)).toBe(city)
})
