/*
 * Checks that amounts get two decimals, are cut rather than rounded, are grouped by thousands, and
 * become ¥-- when unreadable.
 */
import { expect, it } from 'vitest'
import { formatMoneyText } from './formatMoneyText'

it.each([
  [undefined, '¥0.00'],
  ['0', '¥0.00'],
  ['0.5', '¥0.50'],
  ['12.345', '¥12.34'],
  ['999.999', '¥999.99'],
  ['1234.5', '¥1,234.50'],
  ['123456', '¥123,456.00'],
  ['1000000', '¥1,000,000.00'],
  ['', '¥--'],
  ['1e3', '¥--'],
  ['未知', '¥--'],
])('writes %s as %s', (amount, text) => expect(formatMoneyText(amount)).toBe(text))
