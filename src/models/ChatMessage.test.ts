/*
 * Checks how chat records are read from the different forms of server and table, and when a
 * message shows its time.
 */
import { expect, it } from 'vitest'
import { ChatConversation } from './ChatConversation'
import { ChatMessage } from './ChatMessage'

/**
 * The server's form: seconds as decimal text. The fraction must not show in the result.
 */
const seconds = (date: string) => String(Date.parse(date) / 1000 + 0.482913)

it.each([
  ['from the server', seconds('2026-06-15T14:32:07+08:00'), '2026-06-15 14:32:07'],
  ['from the table', '2026-06-15 14:32:07', '2026-06-15 14:32:07'],
])('keeps a time %s as a text', (_, send_tm, expected) => {
  expect(ChatMessage.fromJson({ send_tm }).send_tm).toBe(expected)
  expect(ChatConversation.fromJson({ last_send_tm: send_tm }).last_send_tm).toBe(expected)
})

// The gap is three minutes, inclusive: 179 seconds hide the time, 180 show it. The last case lies
// 180 seconds earlier, so the sign must not matter.
it.each([
  ['2026-06-15 10:02:59', 0],
  ['2026-06-15 10:03:00', 1],
  ['2026-06-15 09:57:00', 1],
])('a message of %s, after one of 10:00:00, shows its time: %i', (send_tm, showTime) => {
  const next = ChatMessage.of({ send_tm })
  expect(ChatMessage.of({ send_tm: '2026-06-15 10:00:00' }).markTimeDivider(next)).toBe(showTime === 1)
  expect(next.showTime).toBe(showTime)
})

it('reads a picture frame without its bytes, and writes a row', () => {
  const message = ChatMessage.fromJson({ msgtype: '2', msgid: '1', data: [1, 2], other1: '168#,@126' })
  expect(message.toJson()).toMatchObject({ msgid: '1', data: '', isRead: 0, sendStatu: 2, ctrl: null })
})

// Text is read as binary digits, so '11' becomes 3, while the number 103 stays as it is.
// `username` wins over `uid` when both are there.
it.each([
  [
    { uid: 'g1', relation: '11' },
    { username: 'g1', relation: 3, user_type: '0' },
  ],
  [
    { username: 'u1', uid: 'u2', relation: 103 },
    { username: 'u1', relation: 103 },
  ],
])('reads the contact %j', (json, expected) => {
  expect(ChatConversation.fromJson(json)).toMatchObject(expected)
})
