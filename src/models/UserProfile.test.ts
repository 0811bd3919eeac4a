/*
 * Guards the form in which an account is kept on the device: what `toStoredBytes` writes,
 * `fromStoredBytes` must give back, whatever a nickname contains.
 */
import { expect, it } from 'vitest'
import { UserProfile } from './UserProfile'

it.each([
  ['no score', { username: 'u1', nickname: 'A' }],
  ['a whole score', { score: 5, gender: '2' }],
  ['separators', { nickname: 'A, B: C', location: '浙江省,杭州市', gender: '1' }],
  ['a nickname like another key', { nickname: 'A, username: B, gender: 1', username: 'u1', gender: '2' }],
  ['emoji, braces, line break', { nickname: '🐟 {小鱼}\n', email: 'a@b.c' }],
  ['empty texts', { nickname: '', email: '' }],
  ['nothing', {}],
])('an account is read from the device as it was stored: %s', (_, fields) => {
  // `UserProfile.of` makes no checks, so the field types are tested on the way back, where the
  // stored text "5" must become the number 5.
  const account = UserProfile.of(fields)
  expect(UserProfile.fromStoredBytes(account.toStoredBytes())).toEqual(account)
})

it('does not change the stored format', () => {
  // `wechat` is set on purpose: it follows `gender` in the table, so a text ending in `gender:
  // null}` proves it was left out.
  const stored = new TextDecoder().decode(UserProfile.of({ nickname: 'A', wechat: 'W' }).toStoredBytes())
  expect(stored).toMatch(/^{nickname: A, username: null, photo_url: null, .*, birth: null, gender: null}$/)
  expect(UserProfile.fromStoredBytes(new TextEncoder().encode('{}'))).toEqual(new UserProfile())
})
