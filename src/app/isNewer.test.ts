import { expect, it } from 'vitest'
import { isNewer } from './isNewer'

it.each([
  ['3.0.10', '3.0.9', true],
  ['3.0.9', '3.0.10', false],
  ['3.0.9', '3.0.9', false],
  ['3.1', '3.0.9', true],
  ['999', '3.0.9', true],
  ['10', '9', true],
])('%s above %s: %s', (version, than, expected) => {
  expect(isNewer(version, than)).toBe(expected)
})
