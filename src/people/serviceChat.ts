import { Relation } from '@/agreed/Relation'
import { AppGlobals } from '@/models/AppGlobals'
import { ChatConversation } from '@/models/ChatConversation'
import { UserProfile } from '@/models/UserProfile'
import { chatWith } from './chatWith'
import { UserApi } from './UserApi'

const username = '100000120'
const photo_url = 'group1/M00/00/CE/wKhkxl7odGKAFtZJAAFbvhd6SPY959.jpg'
const official = UserProfile.of({ username, nickname: '官方客服', photo_url })

/** What opens the chat with the support. Undefined for a guest, and for the support account itself. */
export function serviceChat(): (() => void) | undefined {
  const { currentUser } = AppGlobals
  if (!currentUser || currentUser.username === username) return undefined
  return () => chatWith(official, storeService)
}

/** Adds the support to the list of chats, even before the first message. */
async function storeService() {
  const known = (await UserApi.fetchUserCenter(username)) ?? official
  const [{ ChatContactDao }, { ChatSocketManager }] = await Promise.all([
    import('@/im/database/ChatContactDao'),
    import('@/im/ChatSocketManager'),
  ])
  const { nickname, photo_url } = known
  await ChatContactDao.upsertOne(ChatConversation.of({ username, nickname, photo_url, relation: Relation.helpDesk }))
  ChatSocketManager.changes.next({ kind: 'mark', chatId: username })
  return known
}
