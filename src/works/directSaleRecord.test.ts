import { afterEach, expect, it, vi } from 'vitest'
import { AppGlobals } from '@/models/AppGlobals'
import { UserProfile } from '@/models/UserProfile'
import { directSaleRecord, SeriesActivityType, settleActivity } from './directSaleRecord'

const { None, Usual, DirectSale, FriendsLink, FirstOrder } = SeriesActivityType

afterEach(() => vi.useRealTimers())

it.each([
  { given: Usual, isFirstOrder: false, settled: Usual },
  { given: Usual, isFirstOrder: true, settled: FirstOrder },
  { given: FirstOrder, isFirstOrder: false, settled: Usual },
  { given: FriendsLink, isFirstOrder: true, share_user: '302', settled: FriendsLink },
  // The photographer's link, the viewer's own, and one that names nobody.
  { given: FriendsLink, isFirstOrder: false, share_user: '201', settled: Usual },
  { given: FriendsLink, isFirstOrder: false, share_user: '301', settled: Usual },
  { given: FriendsLink, isFirstOrder: true, settled: FirstOrder },
  { given: None, isFirstOrder: true, settled: None },
  { given: Usual, isFirstOrder: true, link: '201', seconds: 119, settled: DirectSale },
  { given: FriendsLink, isFirstOrder: false, link: '201', seconds: 119, settled: DirectSale },
  { given: Usual, isFirstOrder: false, link: '201', seconds: 120, settled: Usual },
  { given: Usual, isFirstOrder: true, link: '202', seconds: 1, settled: FirstOrder },
])('settles on $settled for $given, first order $isFirstOrder, link of $link', (visit) => {
  const { given, isFirstOrder, share_user, link = '', seconds = 0, settled } = visit
  AppGlobals.currentUser = UserProfile.of({ username: '301' })
  vi.useFakeTimers()
  Object.assign(directSaleRecord, { camerist_id: link, time: link && Date.now() })
  vi.advanceTimersByTime(seconds * 1000)
  expect(settleActivity(given, { camerist_id: '201', isFirstOrder, share_user })).toBe(settled)
})

it('forgets a direct sale at the sight of another photographer', () => {
  Object.assign(directSaleRecord, { camerist_id: '201', time: Date.now() })
  settleActivity(Usual, { camerist_id: '202', isFirstOrder: false })
  expect(settleActivity(Usual, { camerist_id: '201', isFirstOrder: false })).toBe(Usual)
})
