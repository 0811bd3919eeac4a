import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { EntryDeletedEvent, eventBus } from '@/core/eventBus'
import { AppGlobals } from '@/models/AppGlobals'
import { CircleItem } from '@/models/entries/CircleItem'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { CircleDetailPage } from './CircleDetailPage'

vi.mock('@/net/ApiClient', { spy: true })

beforeEach(() => {
  vi.mocked(ApiClient.get).mockResolvedValue(new ApiResponse('90', { data: [] }))
  vi.mocked(ApiClient.post).mockResolvedValue(new ApiResponse('90', {}))
})

const notice = '该星球还没有最新作品哟~'

it.each([
  { who: 'a customer', isPhotographer: '0', in_circles: '1', before: 0, after: 0 },
  { who: 'a customer outside', isPhotographer: '0', in_circles: '0', before: 0, after: 0 },
  { who: 'a photographer', isPhotographer: '1', in_circles: '1', before: 1, after: 0 },
  { who: 'a photographer outside', isPhotographer: '1', in_circles: '0', before: 0, after: 1 },
])('tells $who that the circle is empty, and lets only photographers who are members add works', async (visitor) => {
  const { isPhotographer, in_circles, before, after } = visitor
  AppGlobals.currentUser = UserProfile.of({ username: '1', is_show_camerist: isPhotographer })
  await render(<CircleDetailPage model={CircleItem.of({ circle_id: 'c1', circle_name: '星空', in_circles })} />)
  const tile = page.getByRole('button', { name: '作品投稿' })

  await expect.element(page.getByText(notice)).toBeVisible()
  expect(tile.elements()).toHaveLength(before)

  const isLeaving = in_circles === '1'
  await page.getByRole('button', { name: isLeaving ? '退出' : '加入' }).click()
  await expect.element(page.getByRole('button', { name: isLeaving ? '加入' : '退出' })).toBeVisible()
  await expect.element(page.getByText(notice)).toBeVisible()
  expect(tile.elements()).toHaveLength(after)
  // The record had no number of members.
  await expect.element(page.getByText(`${isLeaving ? 0 : 1}人参加星球`)).toBeVisible()
})

it('counts its works again when one has been deleted', async () => {
  const circle = { circle_id: 'c1', circle_name: '星空', count: '54', num: '2' }
  await render(<CircleDetailPage model={CircleItem.of(circle)} />)
  await expect.element(page.getByText('54张作品')).toBeVisible()
  vi.mocked(ApiClient.get).mockResolvedValue(new ApiResponse('90', { data: [{ ...circle, count: '53' }] }))
  eventBus.fire(new EntryDeletedEvent('w1'))
  await expect.element(page.getByText('53张作品')).toBeVisible()
})
