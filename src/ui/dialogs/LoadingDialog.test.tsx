/*
 * Checks the loading box in a real browser, with the actual overlays and history entries beneath
 * it. The dialog keeps its open box in module state, so each test ends with the box closed; one
 * left open would make the next `show` do nothing.
 */
import { beforeEach, expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { startTestPage } from '@/core/startTestPage'
import { LoadingDialog } from './LoadingDialog'
import { showOverlay } from './showOverlay'

/**
 * A covered box stays in the document but is hidden, and a role query skips hidden elements unless
 * `includeHidden` is set.
 */
const box = page.getByRole('status', { includeHidden: true })

beforeEach(() => startTestPage())

it('hides its one box and nothing else, and shows it only while no other overlay covers it', async () => {
  LoadingDialog.show()
  // Opens nothing, because the first box is still held. A second box would make the locator
  // ambiguous.
  LoadingDialog.show()
  await expect.element(box).toBeVisible()
  const other = showOverlay(() => <p>question</p>)
  await expect.element(box).toHaveTextContent('正在加载...')
  await expect.element(box).not.toBeVisible()
  LoadingDialog.hide()
  await expect.element(box).not.toBeInTheDocument()
  // The first `hide` has already cleared the held box, so this one must not reach the other
  // overlay.
  LoadingDialog.hide()
  await expect.element(page.getByText('question')).toBeInTheDocument()
  other.close()
})

it('stays on Back, closes with its page, and can be shown again', async () => {
  navigator.push(RouteTable.securityCenterPage)
  LoadingDialog.show()
  await expect.element(box).toBeInTheDocument()
  await expect.poll(() => window.history.state?.depth).toBe(2)
  // Going back is asynchronous. Without waiting for `popstate`, the next poll could pass on the
  // old depth of 2 before Back has had any effect.
  const isBack = new Promise((resolve) => window.addEventListener('popstate', resolve, { once: true }))
  window.history.back()
  await isBack
  await expect.poll(() => window.history.state?.depth).toBe(2)
  expect(navigator.canPop).toBe(true)
  await expect.element(box).toBeInTheDocument()
  navigator.pop()
  await expect.element(box).not.toBeInTheDocument()
  // Works only because closing with the page also ran `onClosed`, which clears the held box.
  LoadingDialog.show()
  await expect.element(box).toBeInTheDocument()
  LoadingDialog.hide()
})
