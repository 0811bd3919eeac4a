import { AppGlobals } from '@/models/AppGlobals'
import { UserProfile } from '@/models/UserProfile'
import { chatWith } from './chatWith'

const username = '100000120'
const photo_url = 'group1/M00/00/CE/wKhkxl7odGKAFtZJAAFbvhd6SPY959.jpg'
const official = UserProfile.of({ username, nickname: '官方客服', photo_url })

/** What opens the chat with the support. Undefined for a guest, and for the support account itself. */
export function serviceChat(): (() => void) | undefined {
  const { currentUser } = AppGlobals
  if (!currentUser || currentUser.username === username) return undefined
  return () => chatWith(official, async (contact) => (await import('@/im/listHelpDesk')).listHelpDesk(contact))
}
