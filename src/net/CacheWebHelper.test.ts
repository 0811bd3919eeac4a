/*
 * Checks how long a cached picture stays valid and which file extension its media type gives.
 */
import { expect, it } from 'vitest'
import { extensionForMediaType, validTill } from './CacheWebHelper'

const week = 7 * 24 * 3600

// When both directives appear, the later one wins; an unreadable age falls back to a week.
it.each([
  [undefined, week],
  ['max-age=3600', 3600],
  ['public, Max-Age=60', 60],
  ['max-age=soon', week],
  ['no-cache', 0],
  ['no-cache, max-age=60', 60],
  ['max-age=60, no-cache', 0],
])('with %j a picture is good for %i seconds', (header, seconds) => {
  expect(validTill(header, new Date(0))).toEqual(new Date(seconds * 1000))
})

// A subtype that could alter a path yields no extension.
it.each([
  ['image/jpeg', '.jpg'],
  ['image/heic; charset=utf-8', '.heic'],
  ['image/svg+xml', '.svg'],
  ['image/../x', ''],
  [undefined, ''],
])('a file of type %j ends in %j', (type, extension) => {
  expect(extensionForMediaType(type)).toBe(extension)
})
