import { afterEach, expect, it, vi } from 'vitest'
import { AppGlobals } from '@/models/AppGlobals'
import { UserProfile } from '@/models/UserProfile'
import { directSaleRecord, SeriesActivityType, settleActivity } from './directSaleRecord'

const { None, Activity_1, Activity_2, Activity_3, Activity_4 } = SeriesActivityType

afterEach(() => vi.useRealTimers())

it.each([
  { given: Activity_1, isFirstOrder: false, settled: Activity_1 },
  { given: Activity_1, isFirstOrder: true, settled: Activity_4 },
  { given: Activity_4, isFirstOrder: false, settled: Activity_1 },
  { given: Activity_3, isFirstOrder: true, share_user: '302', settled: Activity_3 },
  // The photographer's link, the viewer's own, and one that names nobody.
  { given: Activity_3, isFirstOrder: false, share_user: '201', settled: Activity_1 },
  { given: Activity_3, isFirstOrder: false, share_user: '301', settled: Activity_1 },
  { given: Activity_3, isFirstOrder: true, settled: Activity_4 },
  { given: None, isFirstOrder: true, settled: None },
  { given: Activity_1, isFirstOrder: true, link: '201', seconds: 119, settled: Activity_2 },
  { given: Activity_3, isFirstOrder: false, link: '201', seconds: 119, settled: Activity_2 },
  { given: Activity_1, isFirstOrder: false, link: '201', seconds: 120, settled: Activity_1 },
  { given: Activity_1, isFirstOrder: true, link: '202', seconds: 1, settled: Activity_4 },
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
  settleActivity(Activity_1, { camerist_id: '202', isFirstOrder: false })
  expect(settleActivity(Activity_1, { camerist_id: '201', isFirstOrder: false })).toBe(Activity_1)
})
