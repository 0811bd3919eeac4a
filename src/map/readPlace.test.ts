/*
 * Checks the order in which readPlace takes its two numbers, and the texts that it refuses.
 */
import { expect, it } from 'vitest'
import { readPlace } from './readPlace'

it('reads the longitude first', () => {
  expect(readPlace('116.397128,39.916527')).toMatchObject({
    latitude: 39.916527,
    longitude: expect.closeTo(116.397128),
  })
})

// '116.397128,' has two parts, but the blank one counts as NaN, not as 0.
it.each([undefined, '', '0,0', '116.397128', '116.397128,', 'a,b', '1,2,3'])('finds no place in %s', (text) => {
  expect(readPlace(text)).toBeUndefined()
})
