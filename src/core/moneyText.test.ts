import { expect, it } from 'vitest'
import { moneyText } from './moneyText'

it.each([
  ['599', '599'],
  ['599.00', '599.00'],
  ['1198.8', '1198.80'],
  ['0.05', '0.05'],
  ['12.999', '12.99'],
  [1198.8, '1198.80'],
  [599, '599.00'],
  [0.1 + 0.2, '0.30'],
  ['面议', '--'],
  ['-1', '--'],
  ['', '--'],
  [undefined, '--'],
  [Number.NaN, '--'],
])('writes %s as %s', (amount, text) => expect(moneyText(amount)).toBe(text))
