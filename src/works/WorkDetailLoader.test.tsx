/*
 * Taps the chat card of a forwarded entry and checks which page opens with which arguments. The
 * work case stubs the network and waits for navigation, while the series case works from the
 * notice alone. In both, the sender has to arrive in the arguments as the sharing user.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { BookingSource } from '@/agreed/BookingSource'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { startTestPage } from '@/core/startTestPage'
import { ForwardNotice } from '@/im/database/ForwardNotice'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { WorkDetailLoader } from './WorkDetailLoader'

beforeEach(() => startTestPage())

it.each([
  { forward_type: '1', shareKind: 'recommended' },
  { forward_type: '0', shareKind: undefined },
])('opens a forwarded work with type $forward_type', async ({ forward_type, shareKind }) => {
  const work = new ApiResponse('90', { data: { type: '1', works_id: 'w1', tags: [] } })
  // Every `ApiClient.get` resolves to this one work, whatever the path.
  vi.spyOn(ApiClient, 'get').mockResolvedValue(work)
  // The notice arrives as the text of a map, with bare keys and values, so it is not JSON. Here
  // `place_name` supplies the address that the card shows after 来自.
  const text = `{nid: w1, nid_type: 1, title: 五月的风, nickname: 林见鹿, place_name: 断桥, forward_type: ${forward_type}}`
  const screen = await render(<WorkDetailLoader notice={ForwardNotice.fromMapText(text)} sender="301" />)
  await expect.element(screen.getByText('来自断桥')).toBeVisible()
  await screen.getByRole('button', { name: '五月的风' }).click()
  // Polled, because the page opens only after the work has been loaded.
  await expect.poll(() => navigator.top?.settings.name).toBe(RouteTable.homeWorkStoryCommentDetailPage)
  const model = { id: 'w1', shareKind, shareUser: '301' }
  expect(navigator.top?.settings.arguments).toMatchObject({ model, from: 'detail' })
})

// Nothing is stubbed or polled here: the series page has to be on top once the click is done.
it('opens a forwarded series as recommended by the sender', async () => {
  const notice = ForwardNotice.of({ nid: 's1', nid_type: '5', title: '西湖' })
  const screen = await render(<WorkDetailLoader notice={notice} sender="301" />)
  await screen.getByRole('button', { name: '西湖' }).click()
  const recommended = { activityType: BookingSource.friendsLink, share_user: '301' }
  expect(navigator.top?.settings.arguments).toMatchObject({ spu_id: 's1', ...recommended })
})
