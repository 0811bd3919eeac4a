/*
 * Checks the region tables against the real divisions file: their sizes, the entries that
 * addWholeRegions puts at the head of lists, and the JSON of a selection. Both sets are built
 * once, when the module loads, and the tests only read them.
 */
import { readFileSync } from 'node:fs'
import { expect, it } from 'vitest'
import { buildRegions, type RegionNode, RegionSelection } from './RegionLookup'
import { addWholeRegions, type RegionTables } from './RegionTable'

const plain: RegionTables = JSON.parse(readFileSync('assets/data/divisions.json', 'utf8'))
const whole = addWholeRegions(plain)

const size = ({ provinces, children }: RegionTables) => ({
  provinces: provinces.length,
  parents: Object.keys(children).length,
  children: Object.values(children).flat().length,
})

it('has all regions, in both sets', () => {
  expect(size(plain)).toEqual({ provinces: 34, parents: 378, children: 3454 })
  // The 35th province is 海外. Its list is one of the two new parents; the other is a list that
  // addWholeRegions sets itself.
  expect(size(whole)).toEqual({ provinces: 35, parents: 380, children: 3829 })
})

/** The first entries in a region. */
const head = (tables: RegionTables, code: string) =>
  (tables.children[code] ?? []).slice(0, 2).map(([code, name]) => `${code} ${name}`)

// 130000 + 1 is free, so 全河北省 gets 130001. 152201 is taken by 乌兰浩特市, so 全兴安盟 gets 152200 + 11 =
// 152211.
it.each([
  ['130000', '130001 全河北省', '130100 石家庄市'],
  ['152200', '152211 全兴安盟', '152201 乌兰浩特市'],
  ['120000', '120101 全天津市', '120100 天津城区'],
  ['310000', '310101 全上海市', '310100 上海城区'],
  ['152900', '152911 全阿拉善盟', '152921 阿拉善左旗'],
  ['500100', '5001001 全市辖区', '500101 万州区'],
  ['110100', '110101 东城区', '110102 西城区'],
  ['710000', '710001 全台湾省', '710100 台湾城区'],
  ['810000', '810001 全香港特别行政区', '810100 香港城区'],
  ['1000000', '1000001 海外', undefined],
])('begins the list of region %s with its entry 全…, if it has one', (code, first, second) => {
  expect(head(whole, code)).toEqual([first, second].filter(Boolean))
})

it('writes a chosen region as series store it, without the levels that were not chosen', () => {
  const provinceOf = (code: string) => buildRegions(whole).find((province) => province.code === code) as RegionNode
  const [beijing, taiwan] = [provinceOf('110000'), provinceOf('710000')]
  // Entry 0 is 全北京市, so 北京城区 comes second.
  const city = beijing.children[1]
  // Comparing the text also fixes the order of the keys, which toEqual would ignore.
  expect(JSON.stringify(RegionSelection.fromChoice(beijing, city, city?.children[0]))).toBe(
    '{"provinceName":"北京市","provinceId":"110000","cityName":"北京城区","cityId":"110100","areaName":"东城区","areaId":"110101"}',
  )
  // A city is passed here too, but fromChoice drops it for 710000.
  expect(JSON.stringify(RegionSelection.fromChoice(taiwan, taiwan.children[1]))).toBe(
    '{"provinceName":"台湾省","provinceId":"710000"}',
  )
})
