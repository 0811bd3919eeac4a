/*
 * Checks when the nearby feed asks for the phone's location, and what it tells the user if there
 * is none.
 */
import { createRef } from 'react'
import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { LocationChannel } from '@/platform/map/LocationChannel'
import { TabController } from '@/ui/visual/TabController'
import { NearbyFeedList, openFeeds } from './HomeFeedLists'

it('requests the location when its tab is selected, not before, and tells that it is needed', async () => {
  const ask = vi.spyOn(LocationChannel, 'currentLocation').mockResolvedValue(undefined)
  const tabs = new TabController(1)
  const screen = await render(<NearbyFeedList bloc={openFeeds()[2]} scroller={createRef()} tabs={tabs} tab={2} />)
  // Like a drag from tab 1, 0.3 of the way to tab 2.
  tabs.hold(1.3)
  // Leaves a frame for rendering, or the check below could pass too early.
  await new Promise(requestAnimationFrame)
  expect(ask).not.toHaveBeenCalled()
  tabs.select(2)
  await expect.element(screen.getByText('请允许获取位置信息后重试')).toBeVisible()
})
