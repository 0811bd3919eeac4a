/*
 * Checks how `Call` reads texts and lists from a request's values, and that it throws a `Refusal`
 * for those over the limits.
 */
import { expect, it } from 'vitest'
import { Call, Refusal } from './call.ts'

const callWith = (value: unknown) => new Call({} as Call['request'], {} as Call['reply'], { key: value }, undefined)

it.each([
  ['五月的风', '五月的风'],
  ['五月的风啊', undefined],
  ['👨‍👩‍👧‍👦👨‍👩‍👧‍👦👨‍👩‍👧‍👦👨‍👩‍👧‍👦', '👨‍👩‍👧‍👦👨‍👩‍👧‍👦👨‍👩‍👧‍👦👨‍👩‍👧‍👦'],
  [`a${'\u0301'.repeat(100)}`, undefined],
])('reads %s, with a limit of four characters, as %s', (given, taken) => {
  // A family emoji is several code points but counts as one character; a letter under a hundred
  // accents is refused all the same.
  const read = () => callWith(given).text('key', 4)
  if (taken) expect(read()).toBe(taken)
  else expect(read).toThrow(Refusal)
})

it.each([
  ['a,b', ['a', 'b']],
  [
    ['a', null, {}, 7],
    ['a', '7'],
  ],
  ['a,b,c', undefined],
  [['long'], undefined],
])('of %j, a list of two short texts is %j', (given, taken) => {
  // At most two items of at most three characters: 'a,b,c' has too many, 'long' is too long.
  const read = () => callWith(given).list('key', 2, 3)
  if (taken) expect(read()).toEqual(taken)
  else expect(read).toThrow(Refusal)
})
