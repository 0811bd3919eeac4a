import { expect, it } from 'vitest'
import { formatCount } from './formatCount'

it.each([
  ['9999', '9999'],
  ['10000', '1.0万+'],
  [12345, '1.2万+'],
  ['99999999', '10000.0万+'],
  ['123456789', '1亿+'],
  ['12.5', '0'],
  ['-5', '0'],
  ['', '0'],
  [undefined, '0'],
])('%s reads %s', (count, text) => {
  expect(formatCount(count)).toBe(text)
})
