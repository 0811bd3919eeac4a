import { AppGlobals } from '@/models/AppGlobals'
import { record } from '@/models/decodeRecord'
import { StaffCandidate } from '@/models/StaffCandidate'
import { PagedApi } from '@/net/PagedApi'

/** Whom the user can choose: the server knows. */
export class StaffApi extends PagedApi<StaffCandidate> {
  protected readonly lists = {
    /** Those whom he follows. */
    '/usr/my_focus/': {
      read: record(StaffCandidate),
      query: () => ({ username: AppGlobals.currentUser?.username }),
      mayLackData: true,
    },
    /** A photographer's friends. */
    '/orders/add_group_members/': { read: record(StaffCandidate), query: () => ({}), mayLackData: true },
  }
}
