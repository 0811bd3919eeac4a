/*
 * Checks which addresses reach `window.open`, and in what form, against a mock that opens nothing.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { openUrl } from './openUrl'

const open = vi.spyOn(window, 'open').mockReturnValue(null)

afterEach(() => {
  // Empties the recorded calls but keeps the mock, so each row counts only its own.
  open.mockClear()
})

it.each([
  ['https://example.com/a?b=c', 'https://example.com/a?b=c'],
  ['/web/share/', `${window.location.origin}/web/share/`],
  [' java\nscript:alert(1)', undefined],
  ['data:text/html,<script>alert(1)</script>', undefined],
  ['intent://scan/#Intent;end', undefined],
  ['https://', undefined],
])('%j opens %s', (address, opened) => {
  expect(openUrl(address)).toBe(opened !== undefined)
  expect(open.mock.calls.map(([url]) => String(url))).toEqual(opened ? [opened] : [])
})
