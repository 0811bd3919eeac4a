/*
 * Runs `mergeSeries` on small versions of a series and compares the whole result, including the
 * order of list entries. The builders below wrap values in the field whose name decides how they
 * are merged: days as a list, prices as a table by day, packages by their `num`.
 */
import { expect, it } from 'vitest'
import { mergeSeries } from './mergeSeries'

const days = (...list: string[]) => ({ can_not_reserve_days: list })
const prices = (table: object) => ({ price_float_days: table })
const packages = (...list: object[]) => ({ packages: list })
const item = (num: number, basic_price: string, package_title = '轻写真') => ({ num, package_title, basic_price })
/**
 * Without a `num`, this package gets a key from its place in the list, here `new 1`, which cannot
 * match the saved `2`. It is recognised by its values instead: `01` and `1` are alike as numbers,
 * and the extra `shoot_hour` of the saved one is not compared.
 */
const fresh = { package_title: '全天', basic_price: '1999', shoot_day: '01' }

it.each([
  // What this phone had, what it sends, what another phone has saved meanwhile, and the result.
  ['the days that both have added', days('1', '2'), days('1', '3'), days('1', '2', '4'), days('1', '4', '3')],
  [
    'the price of a day that the other phone did not change',
    prices({ 1: '50' }),
    prices({ 1: '50', 2: '90' }),
    prices({ 1: '150' }),
    prices({ 1: '150', 2: '90' }),
  ],
  [
    'the new price of a package, with the name that was changed here',
    packages(item(1, '599')),
    packages(item(1, '599', '新名')),
    packages(item(1, '999'), item(2, '1')),
    packages(item(1, '999', '新名'), item(2, '1')),
  ],
  [
    'the length of a shoot that was chosen last, in hours or days',
    packages({ num: 1, shoot_hour: '2', shoot_day: '' }),
    packages({ num: 1, shoot_hour: '4', shoot_day: '' }),
    packages({ num: 1, shoot_hour: '', shoot_day: '1' }),
    packages({ num: 1, shoot_hour: '4', shoot_day: '' }),
  ],
  [
    'a package that was changed here, though the other phone has deleted it',
    packages(item(1, '599'), item(2, '1'), item(3, '2')),
    packages(item(1, '599'), item(2, '9'), item(3, '2')),
    packages(item(1, '599')),
    packages(item(1, '599'), item(2, '9')),
  ],
  [
    'a new package once, though it is sent again',
    packages(item(1, '599')),
    packages(item(1, '599'), fresh),
    packages(item(1, '999'), { num: 2, ...fresh, shoot_day: '1', shoot_hour: '' }),
    packages(item(1, '999'), { num: 2, ...fresh, shoot_day: '1', shoot_hour: '' }),
  ],
])('keeps %s', (_, before, changed, present, merged) => {
  expect(mergeSeries(present, changed, before)).toEqual(merged)
})

it('replaces single values, and all values of an older app, which sends no `before`', () => {
  const present = { title: '那里的', ...days('1') }
  expect(mergeSeries(present, { title: '这里的' }, { title: '旧的' })).toEqual({ title: '这里的', ...days('1') })
  // With no `before`, the empty list replaces the saved day `1`. Merged entry by entry, it would
  // delete nothing.
  expect(mergeSeries(present, { title: '旧的', ...days() })).toEqual({ title: '旧的', ...days() })
})
