import { expect, it } from 'vitest'
import { roughPlace } from './roughPlace.ts'

it.each([
  ['some steps away from 断桥', '120.1515218,30.2581893', '120.1515,30.2581'],
  ['where only the district has a name', '120.0512345,30.2012345', '120.122,30.2476'],
  ['abroad', '2.3522219,48.8566969', '2.4,48.9'],
  ['nowhere', '0,0', '0,0'],
  ['that says it in words', 'here', '0,0'],
])('rounds the place of a phone %s to what has a name', (_, at, told) => {
  expect(roughPlace(at)).toBe(told)
})
