/*
 * Feeds each check texts that it must accept and texts that it must refuse; a failure lists the
 * very texts that were judged wrongly.
 */
import { expect, it } from 'vitest'
import { isNumeric, isValidEmail, isValidMoney, isValidPassword } from './validation'

it.each([
  [isValidPassword, ['Abcdefg1', 'Abc def-1', `A1${'a'.repeat(18)}`], ['abcdefg1', 'ABCDEFG1', 'Abcdefgh', 'Abcdef1']],
  [isValidPassword, [], [`A1${'a'.repeat(19)}`, '']],
  [isValidMoney, ['0', '0.0', '10', '10.01', '7.25'], ['10.001', '00', '012', '-1', '.5', '5.', '']],
  [
    isValidEmail,
    ['lin.lu+a@mail.example.cn', '摄影@青石.中国'],
    ['lin@mail', 'lin.mail.cn', 'a b@mail.cn', 'lin@mail.', ''],
  ],
  [isNumeric, ['0', '12.5'], ['-5', '1.', '1e3', '']],
])('%o', (isValid, good, bad) => {
  expect(good.filter((text) => !isValid(text))).toEqual([])
  expect(bad.filter(isValid)).toEqual([])
})

it('refuses a long row of full stops at once', () => {
  const start = performance.now()
  // The `!` fits no part of the pattern, so the match can fail only after the possible last full
  // stops have been tried.
  expect(isValidEmail(`a@${'.'.repeat(45)}!`)).toBe(false)
  expect(performance.now() - start).toBeLessThan(500)
})
