import { AppLogger } from '@/core/AppLogger'
import { ChatConversation } from '@/models/ChatConversation'
import type { UserProfile } from '@/models/UserProfile'
import { showToast } from '@/platform/showToast'
import { ConfirmDialog } from '@/ui/dialogs/ConfirmDialog'
import { openOnAnswer } from '@/ui/dialogs/openOnAnswer'

/** Opens the chat with a user. `prepare` runs first, with the stored contact. */
export const chatWith = (user: UserProfile, prepare?: (contact: ChatConversation) => Promise<void>) =>
  open(user.username, async () => {
    const { ChatContactDao } = await import('@/im/database/ChatContactDao')
    const contact = await ChatContactDao.ensureOwnRow(user)
    await prepare?.(contact)
    return contact
  })

/** Opens the chat of a group that the user belongs to. */
export const chatInGroup = (id: string) =>
  open(id, async () => {
    const { fetchUnknownGroup } = await import('@/im/askForNames')
    await fetchUnknownGroup(id)
    return ChatConversation.ofGroup(id)
  })

/** Opens a chat. The code for messaging is loaded only now. */
const open = (id: string | undefined, find: () => Promise<ChatConversation>) =>
  openOnAnswer(
    `chat ${id}`,
    () => prepare(find),
    async (openPrepared) => {
      if (!openPrepared) showToast('加载失败')
      else if (!(await openPrepared())) ConfirmDialog.show('数据异常')
    },
  )

async function prepare(find: () => Promise<ChatConversation>) {
  try {
    const [chat, { openChat }] = await Promise.all([find(), import('@/im/openChat')])
    return () => openChat(chat)
  } catch (error) {
    AppLogger.error(error, 'chatWith')
    return undefined
  }
}
