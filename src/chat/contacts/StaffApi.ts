import { AppGlobals } from '@/models/AppGlobals'
import { record } from '@/models/decodeRecord'
import { StaffCandidate } from '@/models/StaffCandidate'
import { openWindow, PagedApi } from '@/net/PagedApi'

/** 0–50, 20–50. Where that would end before it has begun, it goes on as other lists do. */
const longWindow = (page: number, size: number) => ({
  range_begin: (page - 1) * size,
  range_end: Math.max(50, page * size),
})

/** Whom the user can choose: the server knows. */
export class StaffApi extends PagedApi<StaffCandidate> {
  protected readonly lists = {
    /** Those whom he follows. */
    '/usr/my_focus/': {
      read: record(StaffCandidate),
      query: () => ({ range_begin: 0, range_end: 0, username: AppGlobals.currentUser?.username }),
      window: longWindow,
      mayLackData: true,
    },
    /** A photographer's friends. */
    '/orders/add_group_members/': {
      read: record(StaffCandidate),
      query: () => ({}),
      window: openWindow,
      mayLackData: true,
    },
  }
}
