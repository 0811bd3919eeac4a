import { afterEach, beforeAll, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { UpdateEvent } from '@/core/bloc/events'
import { IndexChangeBloc } from '@/core/bloc/IndexChangeBloc'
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
  const setting = { title: '不允许摄影师分享', value: false, bloc: new IndexChangeBloc() }
  const onChange = vi.fn()
  ActionSheet.showShareSettings([setting], onChange)
  const row = page.getByRole('switch')
  await row.click()
  await expect.element(row).toBeChecked()
  expect(onChange.mock.calls).toEqual([[setting]])
  expect(setting.value).toBe(true)

  // The server has refused.
  await setting.bloc.add(new UpdateEvent({ value: false }))
  await expect.element(row).not.toBeChecked()
  expect(setting.value).toBe(false)
  await page.getByText('取消').click()
})
