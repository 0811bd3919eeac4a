/*
 * Checks the field for a six-digit SMS code and the link that requests one. The first cases insert
 * text into a field that may already hold digits; the others follow the request, its countdown and
 * the ways in which it becomes available again. All share one mocked request, which succeeds
 * unless a test says otherwise.
 */
import { useState } from 'react'
import { afterEach, expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { SmsCodeInput } from './SmsCodeInput'
import { SmsCodeLink } from './SmsCodeLink'

const request = vi.fn(async () => true)

function CodeCard({ start }: { start: string }) {
  const [code, setCode] = useState(start)
  return <SmsCodeInput mobile="13857120926" value={code} onChange={setCode} onRequestCode={request} />
}

// Fake timers would stall the next test, and old calls would spoil its count. `mockClear` forgets
// the calls but keeps the successful answer.
afterEach(() => {
  vi.useRealTimers()
  request.mockClear()
})

it.each([
  { event: 'a digit typed', start: '48', text: '2', code: '482' },
  { event: 'a seventh digit', start: '482913', text: '7', code: '482913' },
  { event: 'a code pasted with a space', start: '', text: '482 913', code: '482913' },
  { event: 'a code offered by the phone while typing', start: '48', text: '482913', code: '482913' },
  { event: 'a new code over an old one', start: '111111', text: '482913', code: '482913' },
  { event: 'letters', start: '48', text: 'ab', code: '48' },
])('takes $event', async ({ start, text, code }) => {
  const screen = await render(<CodeCard start={start} />)
  const field = screen.getByLabelText('验证码')
  await field.click()
  // Inserts the whole string in one step at the cursor, as a paste or a suggestion does, and keeps
  // the digits that are there.
  document.execCommand('insertText', false, text)
  await expect.element(field).toHaveValue(code)
})

it('requests a code automatically, and lets the user ask again after a minute', async () => {
  // Only these timers are faked, and they must be in place before the render starts any.
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'setInterval', 'clearInterval'] })
  const screen = await render(<CodeCard start="" />)
  const link = screen.getByRole('button')
  expect(request).not.toHaveBeenCalled()
  vi.advanceTimersByTime(1000)
  await expect.element(link).toHaveTextContent('60s 后重发')
  vi.advanceTimersByTime(1000)
  await expect.element(link).toHaveTextContent('59s 后重发')
  await expect.element(link).toBeDisabled()
  // The countdown began at the first second, so 1 + 1 + 59 = 61 seconds bring it to its end.
  vi.advanceTimersByTime(59_000)
  await expect.element(link).toHaveTextContent('重发验证码')
  expect(request).toHaveBeenCalledTimes(1)
})

it('allows another code at once for another number, and after a failure', async () => {
  const links = (mobile: string) => <SmsCodeLink mobile={mobile} onRequestCode={request} />
  // Without a number there is no link at all.
  const screen = await render(links(''))
  const link = screen.getByRole('button')
  await expect.element(link).not.toBeInTheDocument()
  await screen.rerender(links('13857120926'))
  await link.click()
  await expect.element(link).toBeDisabled()
  // The wait belongs to the number that was asked for: the same link is free again once the number
  // changes.
  await screen.rerender(links('13857120927'))
  await expect.element(link).toBeEnabled()
  // Only the next request fails, and a failed one starts no wait.
  request.mockResolvedValueOnce(false)
  await link.click()
  await expect.element(link).toBeEnabled()
  expect(request).toHaveBeenCalledTimes(2)
})
