/*
 * Table cases pin how whole and broken map text is read, and a round trip pins what writing does
 * to separators.
 */
import { expect, it } from 'vitest'
import { parseMapString, toMapText } from './parseMapString'

it.each([
  ['{a: 1, b: 2}', { a: '1', b: '2' }],
  ['{a: 1, a: 2, c}', { a: '2' }],
  ['{a: , b: 2: 3}', { a: '', b: '2' }],
  ['{a}', {}],
  ['{}', {}],
  ['null', {}],
  [undefined, {}],
])('reads %s', (text, map) => {
  expect(parseMapString(text)).toEqual(map)
})

it('escapes separators in a value, so that it cannot add a key', () => {
  // `tm` is left out, and 7 comes back as text.
  const text = toMapText({ comment1: '好看, from_nickname: 管理员', from_nickname: '林见鹿,', tm: undefined, nid: 7 })
  expect(parseMapString(text)).toEqual({
    comment1: '好看,\u00a0from_nickname:\u00a0管理员',
    from_nickname: '林见鹿,',
    nid: '7',
  })
})
