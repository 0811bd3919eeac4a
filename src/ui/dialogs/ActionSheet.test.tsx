/*
 * Opens both menus of `ActionSheet` on one shared page in a real browser and taps them as a user
 * would. The order of closing and calling back is checked through the history, the switch through
 * its subject. Each test has to leave the sheet closed, which `afterEach` waits for.
 */
import { BehaviorSubject } from 'rxjs'
import { afterEach, beforeAll, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { startTestPage } from '@/core/startTestPage'
import { ActionSheet } from './ActionSheet'

const dialog = page.getByRole('dialog')

beforeAll(() => startTestPage())

afterEach(() => expect.element(dialog).not.toBeInTheDocument())

it('closes before it calls `onSelect`, so that a page opened then is not covered', async () => {
  const options = [{ title: '下载' }, { title: '删除' }]
  // Pushes a real page, so that closing the sheet too late would disturb the history entry this
  // adds.
  const onSelect = vi.fn(() => navigator.push(RouteTable.securityCenterPage))
  ActionSheet.showOptions(options, onSelect)
  await page.getByText('删除').click()
  expect(onSelect.mock.calls).toEqual([[1, options[1]]])
  await expect.element(dialog).not.toBeInTheDocument()
  await expect.poll(() => window.history.state?.depth).toBe(1)
})

it('stays open, and shows the value of a switch also when it changes elsewhere', async () => {
  const setting = { title: '不允许摄影师分享', isOn: new BehaviorSubject(false) }
  const onChange = vi.fn()
  ActionSheet.showShareSettings([setting], onChange)
  const row = page.getByRole('switch')
  await row.click()
  await expect.element(row).toBeChecked()
  expect(onChange.mock.calls).toEqual([[setting]])
  expect(setting.isOn.value).toBe(true)

  // As after a refusal by the server.
  setting.isOn.next(false)
  await expect.element(row).not.toBeChecked()
  // A switch leaves the sheet open, so it is closed by hand.
  await page.getByText('取消').click()
})
