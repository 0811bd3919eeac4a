import { AppGlobals } from '@/models/AppGlobals'
import { UserProfile } from '@/models/UserProfile'
import { chatWith } from './chatWith'
import { UserApi } from './UserApi'

const username = '100000120'
const official = UserProfile.of({ username, nickname: '官方客服' })

/** What opens the chat with the service. Nothing for a guest, and for the service itself. */
export function serviceChat(): (() => void) | undefined {
  const { currentUser } = AppGlobals
  if (!currentUser || currentUser.username === username) return undefined
  return () => chatWith(official, () => UserApi.fetchUserCenter(username))
}
