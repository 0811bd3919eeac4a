/*
 * Checks how map text from a chat becomes a card or a set of roles, including repeated keys,
 * separators inside a title and texts with no entries.
 */
import { expect, it } from 'vitest'
import { OrderMessage } from './OrderMessage'
import { TeamRoles } from './TeamRoles'

it.each([
  ['{order_id: 12, status: 5, limit: x=北京市}', { order_id: '12', status: '5', limit: '北京市' }],
  ['{limit: provinceName=浙江省=provinceId=330000=cityName=杭州市}', { limit: '浙江省杭州市' }],
  ['{limit: a=北京市=b=c=d}', { limit: '北京市' }],
  ['{title: 夏天, 海边: 两个人, order_id: 12}', { title: '夏天, 海边: 两个人', order_id: '12' }],
  ['{status: 3, status: null}', { status: 'null' }],
  ['{order_id: 12, limit: 北京市}', { order_id: '12' }],
  ['{order_id}', {}],
  ['', {}],
])('reads the card %s', (mapText, expected) => {
  // `fromMapText` assigns `limit` even when no place is found; `toEqual` treats that undefined
  // like an absent key, so `limit: 北京市`, which has no "=", matches a card without one.
  expect(OrderMessage.fromMapText(mapText)).toEqual(OrderMessage.of(expected))
})

it('reads the roles of a group', () => {
  expect(TeamRoles.fromMapText('{role1: u1, role: u9}')).toMatchObject({ role1: 'u1', creator: 'u9' })
  expect(TeamRoles.fromMapText(undefined)).toEqual(new TeamRoles())
})
