import { UserProfile } from '@/models/UserProfile'
import { ApiClient } from '@/net/ApiClient'

const unknown = '4005'

export const UserApi = {
  /** Nothing: he could not be asked for. An unknown or banned user is gone. */
  async fetchUserCenter(username: string): Promise<UserProfile | 'gone' | undefined> {
    const { ok, ret, data } = await ApiClient.get('/usr/center/', { username })
    if (ret === unknown) return 'gone'
    return ok ? UserProfile.fromJson({ ...Object(data), username }) : undefined
  },
}
