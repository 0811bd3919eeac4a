/*
 * Runs the home page against a faked `ApiClient.get` that at first serves nothing and later the
 * recommended feed alone. Requests counted by path show that banners, best of today and circles
 * load again when the feed recovers, but not when it changes afterwards.
 */
import { expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { EntryDeletedEvent, eventBus } from '@/core/eventBus'
import { startTestPage } from '@/core/startTestPage'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { HomePage } from './HomePage'

const workOf = (works_id: string) => {
  const imgs = [{ img_url: '', width: '300', height: '400' }]
  return { type: '1', works_id, title: works_id, tags: [], imgs }
}

it('asks again for what stands above the list once the server is back, not with each change of the list', async () => {
  startTestPage()
  let isAway = true
  const get = vi.spyOn(ApiClient, 'get').mockImplementation(async (path, params) => {
    // The three counted paths stay without data even after the return, so their state alone would
    // not keep the page from asking again after the deletion.
    if (isAway || path !== '/main/recommend/') return new ApiResponse('0')
    // Later pages are empty, so the list stays at two entries.
    const isFirst = (params as { range_begin: number }).range_begin === 0
    return new ApiResponse('90', { data: isFirst ? ['五月的风', '海边'].map(workOf) : [] })
  })
  const paths = ['/main/rotation/', '/main/best_today/', '/works/unfocus_circles/']
  const counts = () => paths.map((path) => get.mock.calls.filter(([asked]) => asked === path).length)
  await render(<HomePage checkForUpdate={() => {}} />)
  const retry = page.getByRole('button', { name: '重新加载~' })
  await expect.element(retry).toBeVisible()
  expect(counts()).toEqual([1, 1, 1])
  isAway = false
  await retry.click()
  await expect.element(page.getByText('海边')).toBeInTheDocument()
  eventBus.fire(new EntryDeletedEvent('海边'))
  await expect.element(page.getByText('海边')).not.toBeInTheDocument()
  // One request each at the start and one after the retry; the deletion adds none.
  expect(counts()).toEqual([2, 2, 2])
})
