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

it('has closed when it tells the choice, so that a page opened then is not covered', async () => {
  const options = [{ title: '下载' }, { title: '删除' }]
  const onSelect = vi.fn(() => navigator.push(RouteTable.securityCenterPage))
  ActionSheet.showOptions(options, onSelect)
  await page.getByText('删除').click()
  expect(onSelect.mock.calls).toEqual([[1, options[1]]])
  await expect.element(dialog).not.toBeInTheDocument()
  await expect.poll(() => window.history.state?.depth).toBe(1)
})

it('shows a switch as it is, whoever changes it, and stays open', async () => {
  const setting = { title: '不允许摄影师分享', isOn: new BehaviorSubject(false) }
  const onChange = vi.fn()
  ActionSheet.showShareSettings([setting], onChange)
  const row = page.getByRole('switch')
  await row.click()
  await expect.element(row).toBeChecked()
  expect(onChange.mock.calls).toEqual([[setting]])
  expect(setting.isOn.value).toBe(true)

  // The server has refused.
  setting.isOn.next(false)
  await expect.element(row).not.toBeChecked()
  await page.getByText('取消').click()
})
