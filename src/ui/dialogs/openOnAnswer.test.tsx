/*
 * Checks that a late answer opens nothing once the user has moved on, by Back or by changing the
 * tab. Each test holds the answer back in a promise, moves on, and only then resolves it. Awaiting
 * `opening` ensures that the answer has been handled before `open` is checked.
 */
import { expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { startTestPage } from '@/core/startTestPage'
import { TabController } from '@/ui/visual/TabController'
import { TabPager } from '@/ui/visual/TabPager'
import { openOnAnswer } from './openOnAnswer'

const depth = () => window.history.state?.depth ?? 0

it('cancels a slow opening on Back, which does not leave the app on the first page', async () => {
  startTestPage()
  await expect.poll(depth).toBe(0)
  const open = vi.fn()
  // Replaced by the promise's `resolve` as soon as the request is sent.
  let answer = (_text: string) => {}
  const opening = openOnAnswer('poster', () => new Promise<string>((resolve) => (answer = resolve)), open, '加载中...')
  await expect.element(page.getByText('加载中...')).toBeVisible()
  // The first page cannot be popped, so the loading sign adds a history entry of its own. Back
  // uses up that entry instead of leaving the app.
  expect(depth()).toBe(1)
  window.history.back()
  await expect.element(page.getByText('加载中...')).not.toBeInTheDocument()
  answer('late')
  await opening
  expect(open).not.toHaveBeenCalled()
  expect(depth()).toBe(0)
})

it('opens nothing after the user has changed the tab', async () => {
  startTestPage()
  const tabs = new TabController(0)
  await render(
    <TabPager tabs={tabs}>
      <p>会话</p>
      <p>互动</p>
    </TabPager>,
  )
  const open = vi.fn()
  let answer = (_text: string) => {}
  const opening = openOnAnswer('order', () => new Promise<string>((resolve) => (answer = resolve)), open)
  tabs.select(1)
  await expect.element(page.getByText('互动')).toBeVisible()
  answer('late')
  await opening
  expect(open).not.toHaveBeenCalled()
})
