/*
 * Takes one record through a failed first load, a retry, a failed reload and a reload on a network
 * change, with `answer` deciding what the loader brings. The typed text lives only in the DOM
 * input, so it survives only while that input is not replaced.
 */
import { expect, it } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { RecordBloc } from '@/core/bloc/RecordBloc'
import { ConnectivityMonitor } from '@/platform/ConnectivityMonitor'
import { RecordPage } from './RecordPage'

it('keeps its record, and what was typed into the page, when a reload fails', async () => {
  let answer: { name: string } | undefined
  const bloc = new RecordBloc(async (key: number) => answer && { name: `${answer.name} ${key}` })
  await render(<RecordPage bloc={bloc} loadKey={7} buildContent={({ name }) => <input aria-label={name} />} />)
  const retry = page.getByText('重新加载~')
  answer = { name: 'note' }
  await retry.click()
  await page.getByLabelText('note 7').fill('typed')

  answer = undefined
  await bloc.load(7)
  await expect.element(page.getByLabelText('note 7')).toHaveValue('typed')
  expect(retry.query()).toBeNull()

  // An event emitted before the page subscribes would reach nobody.
  await expect.poll(() => ConnectivityMonitor.changes.observed).toBe(true)
  answer = { name: 'news' }
  ConnectivityMonitor.changes.next('wifi')
  await expect.element(page.getByLabelText('news 7')).toHaveValue('typed')
})
