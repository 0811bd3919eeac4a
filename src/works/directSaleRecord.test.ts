/*
 * Checks under which source a booking is settled, given how the series was opened, who shared it,
 * whether it is a first order and whether a recent direct sale is on record. That record is a
 * shared module object, so the tests overwrite it before settling. In the table the viewer is 301,
 * the photographer 201 and another sharer 302.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { BookingSource } from '@/agreed/BookingSource'
import { AppGlobals } from '@/models/AppGlobals'
import { UserProfile } from '@/models/UserProfile'
import { directSaleRecord, settleSource } from './directSaleRecord'

const { none, usual, directSale, friendsLink, firstOrder } = BookingSource

// Fake timers would otherwise stay on for the tests that follow.
afterEach(() => vi.useRealTimers())

// A direct sale counts for the same photographer at 119 seconds but no longer at 120, and then it
// outranks even a first order. A link from 202 leaves the source to the other rules.
it.each([
  { given: usual, isFirstOrder: false, settled: usual },
  { given: usual, isFirstOrder: true, settled: firstOrder },
  { given: firstOrder, isFirstOrder: false, settled: usual },
  { given: friendsLink, isFirstOrder: true, share_user: '302', settled: friendsLink },
  // A link to the series itself, first and after the first order.
  { given: friendsLink, isFirstOrder: true, share_user: '302', prefersDiscount: true, settled: firstOrder },
  { given: firstOrder, isFirstOrder: false, share_user: '302', prefersDiscount: true, settled: friendsLink },
  // Links of the photographer, of the viewer, and without a user.
  { given: friendsLink, isFirstOrder: false, share_user: '201', settled: usual },
  { given: friendsLink, isFirstOrder: false, share_user: '301', settled: usual },
  { given: friendsLink, isFirstOrder: true, settled: firstOrder },
  { given: none, isFirstOrder: true, settled: none },
  { given: usual, isFirstOrder: true, link: '201', seconds: 119, settled: directSale },
  { given: friendsLink, isFirstOrder: false, link: '201', seconds: 119, settled: directSale },
  { given: usual, isFirstOrder: false, link: '201', seconds: 120, settled: usual },
  { given: usual, isFirstOrder: true, link: '202', seconds: 1, settled: firstOrder },
])('books as $settled if opened as $given, first order $isFirstOrder, direct sale of $link', (visit) => {
  const { given, isFirstOrder, share_user, prefersDiscount, link = '', seconds = 0, settled } = visit
  AppGlobals.currentUser = UserProfile.of({ username: '301' })
  vi.useFakeTimers()
  // The clock is faked before the time is taken, so the advance below sets the exact age of the
  // record. Cases without a link write empty values, which clears what the previous case left.
  Object.assign(directSaleRecord, { camerist_id: link, time: link && Date.now() })
  vi.advanceTimersByTime(seconds * 1000)
  expect(settleSource({ activityType: given, camerist_id: '201', isFirstOrder, share_user, prefersDiscount })).toBe(
    settled,
  )
})

it('forgets a direct sale once a series of another photographer is opened', () => {
  Object.assign(directSaleRecord, { camerist_id: '201', time: Date.now() })
  // The result is ignored, as the call matters for its effect: settling for 202 discards the
  // record of 201, which would otherwise still be fresh enough to count.
  settleSource({ activityType: usual, camerist_id: '202', isFirstOrder: false })
  expect(settleSource({ activityType: usual, camerist_id: '201', isFirstOrder: false })).toBe(usual)
})
