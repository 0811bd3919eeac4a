/*
 * Runs the cashier with a real iframe: one test plays a whole payment, the other loads a page that
 * never sends a message.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { startTestPage } from '@/core/startTestPage'
import { outside } from '@/platform/outside'
import { showCashier } from './showCashier'

beforeEach(() => {
  startTestPage()
  // Any file that loads is enough: the tests send the messages themselves.
  outside.address = () => '/icon-192.png'
})

it('accepts messages from its own frame only, and cannot be closed during a payment', async () => {
  const reply = showCashier('alipay/pay/', {})
  const frame = await vi.waitUntil(() => document.querySelector('iframe'))
  await vi.waitUntil(() => frame.contentWindow?.location.pathname === '/icon-192.png')
  // The code is built with the frame's own `Function`, so the message has the frame's window as
  // its source. A direct call from the test would count as coming from the test's window.
  const say = (message: object) => {
    const { Function: Own } = frame.contentWindow as Window & typeof globalThis
    new Own(`parent.postMessage(${JSON.stringify(message)}, '*')`)()
  }
  say({ isReady: true })
  await expect.element(frame).toBeVisible()
  say({ isBusy: true })
  // The origin matches here, so only the check of the source can drop this message.
  window.postMessage({ reply: 'forged' }, '*')
  await expect.poll(() => window.history.state?.depth).toBe(1)
  const hasGoneBack = new Promise((resolve) => window.addEventListener('popstate', resolve, { once: true }))
  window.history.back()
  await hasGoneBack
  // Going back removes the overlay's history entry, and a depth of 1 shows that it has been
  // restored.
  await expect.poll(() => window.history.state?.depth).toBe(1)
  expect(frame.isConnected).toBe(true)
  say({ reply: { resultStatus: '9000' } })
  expect(await reply).toEqual({ resultStatus: '9000' })
})

it('fails if the page does not load', async () => {
  await expect(showCashier('alipay/pay/', {})).rejects.toThrow('does not come up')
})
