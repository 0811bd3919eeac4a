import { expect, it, vi } from 'vitest'
import { eventBus, OrderCardEvent } from '@/core/eventBus'
import { AppGlobals } from '@/models/AppGlobals'
import { badges } from '@/models/mainTabs'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { clearOrderDot, orderDots, watchOrderDots } from './orderDots'

vi.mock('@/net/ApiClient', { spy: true })

it('marks what waits for an answer until it has one, and what is new until somebody has looked, whatever restarts', async () => {
  AppGlobals.currentUser = UserProfile.of({ username: '201', localType: '1' })
  const answer = (...statuses: string[]) => {
    const orders_info_list = [
      ...statuses.map((status) => ({ order_id: `of ${status}`, status, is_own_step: '0' })),
      { order_id: 'own', status: '10', is_own_step: '1' },
    ]
    vi.mocked(ApiClient.get).mockResolvedValue(new ApiResponse('90', { data: { orders_info_list } }))
  }
  const shows = async (...lists: string[]) => {
    await expect.poll(() => orderDots.value).toEqual(lists)
    expect(badges.value[3] ?? 0).toBe(lists.length)
  }
  answer('3', '10')
  const watch = watchOrderDots()
  await shows('answers', 'photos')
  for (const list of orderDots.value) clearOrderDot(list)
  await shows('answers')
  watch.unsubscribe()

  const again = watchOrderDots()
  await shows('answers')
  answer('5', '10', '6')
  eventBus.fire(new OrderCardEvent('of 6', '6'))
  await shows('photos')
  clearOrderDot('photos')
  await shows()
  again.unsubscribe()
})
