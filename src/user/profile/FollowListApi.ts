import { record } from '@/models/decodeRecord'
import { UserProfile } from '@/models/UserProfile'
import { byUsername, PagedApi } from '@/net/PagedApi'

/** Who follows a user, and whom he follows. */
export class FollowListApi extends PagedApi<UserProfile> {
  protected readonly lists = {
    '/usr/my_fans/': { read: record(UserProfile), query: byUsername },
    '/usr/my_focus/': { read: record(UserProfile), query: byUsername },
  }
}
