import { record } from '@/models/decodeRecord'
import { UserProfile } from '@/models/UserProfile'
import { byUsername, PagedApi } from '@/net/PagedApi'

/** The followers of a user, and the users whom that user follows. */
export class FollowListApi extends PagedApi<UserProfile> {
  protected readonly lists = {
    '/usr/my_fans/': { read: record(UserProfile), query: byUsername },
    '/usr/my_focus/': { read: record(UserProfile), query: byUsername },
  }
}
