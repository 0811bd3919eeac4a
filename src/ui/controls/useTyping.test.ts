/*
 * Feeds `fitText` the text before and after the caret and compares both halves with what the
 * limits leave.
 */
import { expect, it } from 'vitest'
import { fitText } from './useTyping'

const numeric = { isNumeric: true, maximumLength: 6 }

// With a maximum, strange characters go before the length counts; without one, letters stay and
// only the points change. What is too long is cut from the end of the first half: '12999' and
// '3456' make nine, three over six, so '12' remains and '3456' stays whole.
it.each([
  { event: 'letters among digits', typed: ['1a2.b.3', ''], limits: numeric, fitting: ['12..3', ''] },
  {
    event: 'letters in an amount of any length',
    typed: ['1a0,5', ''],
    limits: { isNumeric: true },
    fitting: ['1a0.5', ''],
  },
  { event: 'a comma for a point', typed: ['399,', '5'], limits: numeric, fitting: ['399.', '5'] },
  { event: 'a Chinese point', typed: ['399。5', ''], limits: numeric, fitting: ['399.5', ''] },
  { event: 'a sentence around a code', typed: ['您好，验证码：1234。', ''], limits: numeric, fitting: ['1234.', ''] },
  { event: 'too long a text', typed: ['a1234567', ''], limits: numeric, fitting: ['123456', ''] },
  { event: 'a text pasted into the middle', typed: ['12999', '3456'], limits: numeric, fitting: ['12', '3456'] },
  {
    event: 'an emoji of many parts',
    typed: ['旅拍👨‍👩‍👧', ''],
    limits: { maximumLength: 3 },
    fitting: ['旅拍👨‍👩‍👧', ''],
  },
  {
    event: 'an emoji too many',
    typed: ['西湖📷📷', '旅拍'],
    limits: { maximumLength: 5 },
    fitting: ['西湖📷', '旅拍'],
  },
])('keeps to the limits: $event', ({ typed: [before = '', after = ''], limits, fitting }) => {
  expect(fitText(before, after, limits)).toEqual(fitting)
})
