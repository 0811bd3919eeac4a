import { decodeList } from '@/models/decodeRecord'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient, type ApiResponse } from '@/net/ApiClient'

const unknown = '4005'

/** Nothing: there is no answer, or none that can be read. */
const readUser = ({ ok, data }: ApiResponse): UserProfile | undefined =>
  ok ? decodeList([data], (record) => UserProfile.fromJson(record))[0] : undefined

/** One user at a time. */
export const UserApi = {
  /** Nothing: he could not be asked for. An unknown or banned user is gone. */
  async fetchUserCenter(username: string): Promise<UserProfile | 'gone' | undefined> {
    const response = await ApiClient.get('/usr/center/', { username })
    if (response.ret === unknown) return 'gone'
    const user = readUser(response)
    return user && Object.assign(user, { username })
  },

  /** The signed-in user, with what only he himself sees. */
  fetchOwnProfile: async () => readUser(await ApiClient.get('/usr/identify/', { status: '0' })),

  /** The signed-in user, for his privacy switches. */
  fetchPrivacy: async () => readUser(await ApiClient.get('/usr/set_privacy/')),
}
