import { AppLogger } from '@/core/AppLogger'
import { AppGlobals } from '@/models/AppGlobals'
import type { ChatMessage } from '@/models/ChatMessage'
import { ChatSocketManager } from './ChatSocketManager'
import { chatIdOf, isInGroup } from './chatId'
import { ChatContactDao } from './database/ChatContactDao'
import { fetchUsersInfo, UserFetchType } from './fetchUsersInfo'

/** Each is asked for once: who is unknown to the server stays so. */
const asked = new Set<string>()

/** A message can come from somebody, or in a group, that the phone knows by number only. Its chat gets its name and face. */
export async function askForNames(messages: readonly ChatMessage[]) {
  for (const message of messages) {
    const chatId = chatIdOf(message) ?? ''
    const chat = `${AppGlobals.chatUserTable} ${chatId}`
    if (asked.has(chat)) continue
    asked.add(chat)
    try {
      const contacts = await fetchUsersInfo(isInGroup(message) ? UserFetchType.group : UserFetchType.one, chatId)
      await ChatContactDao.upsertAll(contacts)
      ChatSocketManager.changes.next({ kind: 'frame', ctrl: 'search', frame: {}, members: contacts })
    } catch (error) {
      asked.delete(chat)
      AppLogger.warning(error, 'askForNames')
    }
  }
}
