/*
 * Replaces `console.log` to check what the logger prints, and that it does no work while silent.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { AppLogger } from './AppLogger'

const print = vi.spyOn(console, 'log').mockImplementation(() => {})

afterEach(() => {
  // The switch is shared between the tests, so the silence must be restored.
  AppLogger.silent = true
  print.mockClear()
})

it('prints a long message in pieces under its header', () => {
  AppLogger.silent = false
  // 650 characters make pieces of 300, 300 and 50. The 17 belongs to the query; the line is 42.
  AppLogger.error('字'.repeat(650), 'receive', 'Error\n    at open (http://localhost/src/im/ChatSocket.ts?t=17:42:7)')
  const [header, ...pieces] = print.mock.calls.map(([line]) => line as string)
  expect(header).toMatch(/^「霁岚」 ❌ 「.+」 ❌ 文件：「ChatSocket.ts」 ❌ 函数：「receive」 ❌ 行数：42 : $/)
  expect(pieces.map((piece) => piece.length)).toEqual([300, 300, 50])
})

it('does not serialize a message while it is silent', () => {
  const toJSON = vi.fn()
  AppLogger.error({ toJSON })
  expect(toJSON).not.toHaveBeenCalled()
  expect(print).not.toHaveBeenCalled()
})
