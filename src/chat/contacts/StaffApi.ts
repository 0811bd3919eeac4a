import { AppGlobals } from '@/models/AppGlobals'
import { record } from '@/models/decodeRecord'
import { StaffCandidate } from '@/models/StaffCandidate'
import { openWindow, PagedApi, windowPlace } from '@/net/PagedApi'

/** Asks for 0–50, then 20–50, then 40–60 and so on, as other lists do. */
const longWindow = (page: number, size: number) => ({
  range_begin: (page - 1) * size,
  range_end: Math.max(50, page * size),
})

/** Lists of users to choose from, as the server has them. */
export class StaffApi extends PagedApi<StaffCandidate> {
  protected readonly lists = {
    /** The users whom the signed-in user follows. */
    '/usr/my_focus/': {
      read: record(StaffCandidate),
      query: () => ({ ...windowPlace, username: AppGlobals.currentUser?.username }),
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
