import { Answer } from '@/agreed/answers'
import { AppGlobals } from '@/models/AppGlobals'
import { record } from '@/models/decodeRecord'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient } from '@/net/ApiClient'
import { fetchRecord, readRecord } from '@/net/fetchRecord'

/** Requests for a single user. */
export const UserApi = {
  /** Null: the user is unknown or banned. */
  async fetchUserCenter(username: string): Promise<UserProfile | null | undefined> {
    const response = await ApiClient.get('/usr/center/', { username })
    if (response.ret === Answer.noSuchUser) return null
    const user = readRecord(response, record(UserProfile))
    return user && Object.assign(user, { username })
  },

  /** The signed-in user, with fields that other users cannot see. */
  fetchOwnProfile: () => fetchRecord('/usr/identify/', record(UserProfile), { status: '0' }),

  /** The signed-in user's privacy switches. */
  fetchPrivacy: () =>
    fetchRecord('/usr/set_privacy/', record(UserProfile), { username: AppGlobals.currentUser?.username }),
}
