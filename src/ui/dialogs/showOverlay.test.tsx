/*
 * Checks the rules that all overlays share: how they stack, close, take part in the browser's
 * history and handle the focus. History and animations work asynchronously, so the tests poll for
 * the outcome instead of reading it once. Most overlays here draw little or nothing, since only
 * the frame around them matters.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { startTestPage } from '@/core/startTestPage'
import { showOverlay } from './showOverlay'
import { showTextDialog } from './showTextDialog'

beforeEach(() => startTestPage())

it('closes only itself, and calls `onClosed` once', async () => {
  const onClosed = vi.fn()
  const lower = showOverlay(() => <p>lower</p>, { onClosed })
  const upper = showOverlay(() => <p>upper</p>)
  lower.close()
  // The second call returns early, so `onClosed` is not called again.
  lower.close()
  await expect.element(page.getByText('lower')).not.toBeInTheDocument()
  await expect.element(page.getByText('upper')).toBeInTheDocument()
  expect(onClosed).toHaveBeenCalledOnce()
  upper.close()
})

it('closes one overlay for each Back, unless that has to stay', async () => {
  // Stands for work in progress; changing its return value later lets the same overlay close.
  const isBusy = vi.fn(() => true)
  const lower = vi.fn()
  const upper = vi.fn()
  showOverlay(() => null, { onClosed: lower })
  showOverlay(() => null, { onClosed: upper, staysOnBack: isBusy })
  // Each overlay adds one history entry. Going back before both exist would test something else.
  await expect.poll(() => window.history.state?.depth).toBe(2)
  window.history.back()
  // Once this has been asked, Back has reached the overlay. Only then does a depth of 2 show that
  // the entry was restored, not that nothing has happened yet.
  await expect.poll(() => isBusy.mock.calls.length).toBe(1)
  await expect.poll(() => window.history.state?.depth).toBe(2)
  expect(upper).not.toHaveBeenCalled()
  isBusy.mockReturnValue(false)
  window.history.back()
  await expect.poll(() => upper.mock.calls.length).toBe(1)
  expect(lower).not.toHaveBeenCalled()
  window.history.back()
  await expect.poll(() => lower.mock.calls.length).toBe(1)
})

it('closes with the page that it was opened from', async () => {
  const onClosed = vi.fn()
  navigator.push(RouteTable.securityCenterPage)
  // `staysOnBack` holds against Back only; the overlay still closes when its page is removed.
  showOverlay(() => <p>loading</p>, { onClosed, staysOnBack: () => true })
  navigator.pushAndRemoveUntil(RouteTable.loginMobilePage, () => false)
  await expect.element(page.getByText('loading')).not.toBeInTheDocument()
  expect(onClosed).toHaveBeenCalledOnce()
})

it('takes the focus, closes by Escape and gives the focus back', async () => {
  const opener = document.createElement('button')
  document.body.append(opener)
  // Must come before `showOverlay`, which notes the focused element when it opens.
  opener.focus()
  showOverlay(() => null, { label: 'question' })
  const dialog = page.getByRole('dialog', { name: 'question' })
  await expect.element(dialog).toHaveFocus()
  await userEvent.keyboard('{Escape}')
  await expect.element(dialog).not.toBeInTheDocument()
  // A button gets the focus back; a text field would not, because that would bring up the
  // keyboard.
  expect(document.activeElement).toBe(opener)
  opener.remove()
})

it('keeps what was typed when a tap beside it is meant for the keyboard', async () => {
  await page.viewport(375, 812)
  showTextDialog({ title: '备注', hint: '', text: '', maximumLength: 100, onConfirm: () => {} })
  const field = page.getByRole('textbox')
  // No click is needed, since the dialog puts the focus into its field.
  await userEvent.keyboard('天空蓝一些')
  // The keyboard opens.
  await page.viewport(375, 500)
  const dialog = page.getByRole('dialog')
  // Five pixels from the corner the tap hits the frame itself, not the box inside it, and so
  // counts as outside.
  const tapBeside = () => dialog.click({ position: { x: 5, y: 5 } })
  // At a height of 500 instead of 812 the keyboard counts as open, so this tap only takes the
  // focus from the field. The same tap at full height closes the dialog.
  await tapBeside()
  await expect.element(field).toHaveValue('天空蓝一些')
  await expect.element(field).not.toHaveFocus()
  await page.viewport(375, 812)
  await tapBeside()
  await expect.element(dialog).not.toBeInTheDocument()
})
