import { Relation } from '@/agreed/Relation'
import { attempt } from '@/core/attempt'
import type { ChatConversation } from '@/models/ChatConversation'
import { fetchName } from './askForNames'
import { ChatSocketManager } from './ChatSocketManager'
import { ChatContactDao } from './database/ChatContactDao'
import { UserFetchType } from './fetchUsersInfo'

/** Adds the support to the list of chats, even before the first message. Its present name and picture follow. */
export async function listHelpDesk(contact: ChatConversation) {
  const { username = '' } = contact
  contact.relation |= Relation.helpDesk
  await ChatContactDao.upsertOne(contact)
  ChatSocketManager.changes.next({ kind: 'mark', chatId: username })
  attempt('listHelpDesk', () => fetchName(UserFetchType.one, username))
}
