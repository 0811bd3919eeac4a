import { useEffect, useState } from 'react'
import { AppGlobals } from '@/models/AppGlobals'
import { UserProfile } from '@/models/UserProfile'
import { chatWith } from './chatWith'
import { UserApi } from './UserApi'

const username = '100000120'
const official = UserProfile.of({ username, nickname: '官方客服' })

/** What opens the chat with the service. Nothing for a guest, and for the service itself. */
export function useServiceChat(): (() => void) | undefined {
  const { currentUser } = AppGlobals
  /** With its face, as soon as that has come. Nobody waits for it. */
  const [service, setService] = useState(official)
  useEffect(() => {
    UserApi.fetchUserCenter(username).then((found) => found && setService(found))
  }, [])
  return currentUser && currentUser.username !== username ? () => chatWith(service) : undefined
}
