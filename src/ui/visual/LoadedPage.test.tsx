import { expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { ConnectivityMonitor } from '@/platform/ConnectivityMonitor'
import { LoadedPage } from './LoadedPage'

it('fetches the code of a page again when the network is back, also if the first requests still fail then', async () => {
  const load = vi
    .fn(async () => () => <p>Arrived</p>)
    .mockRejectedValueOnce(new TypeError('no network'))
    .mockRejectedValueOnce(new TypeError('not yet'))
  await render(<LoadedPage load={load} args={{}} />)
  await expect.element(page.getByText('重新加载~')).toBeVisible()
  ConnectivityMonitor.changes.next('wifi')
  await expect.element(page.getByText('Arrived')).toBeVisible()
  expect(load).toHaveBeenCalledTimes(3)
})
