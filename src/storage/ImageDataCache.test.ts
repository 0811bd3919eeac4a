/*
 * Using `a` moves it behind `b`, so `c` pushes `b` out of the two places.
 */
import { expect, it } from 'vitest'
import { LruMap } from './ImageDataCache'

it('drops the entry that was used longest ago', () => {
  const map = new LruMap<string, number>(2)
  map.set('a', 1)
  map.set('b', 2)
  map.get('a')
  map.set('a', 3)
  map.set('c', 4)
  expect([map.get('a'), map.get('b'), map.get('c')]).toEqual([3, undefined, 4])
})
