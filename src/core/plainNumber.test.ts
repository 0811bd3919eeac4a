/*
 * Checks numbers with a prefix, spaces or hyphens, and that text with letters keeps its inner
 * hyphen.
 */
import { expect, it } from 'vitest'
import { plainNumber } from './plainNumber'

it.each([
  ['13800138000', '13800138000'],
  ['+86 138-0013-8000', '13800138000'],
  ['8613800138000', '13800138000'],
  [' 100000301 ', '100000301'],
  ['lin jian-lu', 'lin jian-lu'],
  ['', ''],
])('reads %s as %s', (typed, number) => expect(plainNumber(typed)).toBe(number))
