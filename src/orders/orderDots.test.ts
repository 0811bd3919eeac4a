/*
 * Drives `watchOrderDots` with mocked order lists and bus events, then compares the dotted lists
 * with the badge on the main tab. The two can differ: a list stays dotted while the badge is
 * already gone. Steps, marks and seen orders outlive a subscription, so the order of the calls
 * matters.
 */
import { expect, it, vi } from 'vitest'
import { eventBus, OrderCardEvent } from '@/core/eventBus'
import { AppGlobals } from '@/models/AppGlobals'
import { badges, MainTab, setBadge } from '@/models/mainTabs'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { clearOrderDot, orderDots, watchOrderDots } from './orderDots'

vi.mock('@/net/ApiClient', { spy: true })

it('marks unanswered orders until they are answered, and new ones until the user has looked, also after a restart', async () => {
  AppGlobals.currentUser = UserProfile.of({ username: '201', localType: '1' })
  const answer = (...statuses: string[]) => {
    const orders_info_list = statuses.map((status) => ({ order_id: `of ${status}`, status }))
    vi.mocked(ApiClient.get).mockResolvedValue(new ApiResponse('90', { data: { orders_info_list } }))
  }
  // Polls because the lists change only after the mocked request has resolved.
  const shows = async (tab: 'marked' | 'unmarked', ...lists: string[]) => {
    await expect.poll(() => orderDots.value).toEqual(lists)
    expect(badges.value[MainTab.orders] ? 'marked' : 'unmarked').toBe(tab)
  }
  answer('3', '10')
  const watch = watchOrderDots()
  await shows('marked', 'answers', 'photos')
  clearOrderDot('photos')
  // Looking at one list clears the badge for the whole tab, though status 3 still waits for an
  // answer.
  await shows('unmarked', 'answers')
  watch.unsubscribe()

  const again = watchOrderDots()
  // A new watch first empties the marks, so `of 3` counts as new and brings the badge back. `of
  // 10` was stored as seen and stays away.
  await shows('marked', 'answers')
  // As after a tap on the main tab.
  setBadge(MainTab.orders, 0)
  // Status 31 falls under `answers` too, so the lists stay the same and only the badge shows the
  // new step.
  answer('3', '31')
  eventBus.fire(new OrderCardEvent('of 31', '31'))
  await expect.poll(() => badges.value[MainTab.orders]).toBe(1)
  answer('5', '10', '6')
  eventBus.fire(new OrderCardEvent('of 6', '6'))
  await shows('marked', 'photos')
  clearOrderDot('photos')
  await shows('unmarked')
  again.unsubscribe()
})

it('keeps the mark of an order when an earlier answer, without it, comes late', async () => {
  // Seen orders are stored by username, so another name keeps those of the first test out.
  AppGlobals.currentUser = UserProfile.of({ username: '202', localType: '1' })
  const listOf = (...orders_info_list: object[]) => new ApiResponse('90', { data: { orders_info_list } })
  let answer = (_: ApiResponse) => {}
  vi.mocked(ApiClient.get)
    .mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
    .mockResolvedValue(listOf({ order_id: '1', status: '3' }))
  const watch = watchOrderDots()
  eventBus.fire(new OrderCardEvent('1', '3'))
  await expect.poll(() => orderDots.value).toEqual(['answers'])
  // The event has started a second request, and `switchMap` has let go of the first. If this empty
  // list still got through, the dot would vanish.
  answer(listOf())
  // Everything that waits for the answer goes on before this does.
  await new Promise((resolve) => setTimeout(resolve))
  expect(orderDots.value).toEqual(['answers'])
  watch.unsubscribe()
})
