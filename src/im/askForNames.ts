import { AppLogger } from '@/core/AppLogger'
import { attempt } from '@/core/attempt'
import { within } from '@/core/within'
import { AppGlobals } from '@/models/AppGlobals'
import type { ChatMessage } from '@/models/ChatMessage'
import { ChatSocketChannel } from './ChatSocketChannel'
import { ChatSocketManager } from './ChatSocketManager'
import { chatIdOf, isInGroup } from './chatId'
import { ChatContactDao } from './database/ChatContactDao'
import { fetchUsersInfo, UserFetchType } from './fetchUsersInfo'

/** Fetches name and avatar of a user or a group, and stores them. */
export async function fetchName(type: UserFetchType.one | UserFetchType.group, id: string) {
  const contacts = await fetchUsersInfo(type, id)
  await ChatContactDao.upsertAll(contacts)
  ChatSocketManager.changes.next({ kind: 'frame', ctrl: 'search', frame: {}, members: contacts })
}

const patience = 10_000

/** A new phone does not know the user's groups until it has fetched them all. Meanwhile the answer may take longer. */
export async function fetchUnknownGroup(id: string) {
  const known = await ChatContactDao.findByUsername(id)
  if (known?.members) return
  await attempt('fetchUnknownGroup', async () => {
    const answer = fetchName(UserFetchType.group, id)
    await within(patience, answer).catch((error) => {
      if (ChatSocketChannel.state.value !== 'fetching') throw error
      return answer
    })
  })
}

/** Chats whose name was requested. It is not requested again: an id that the server does not know stays unknown. */
const asked = new Set<string>()

/** Fetches name and avatar for chats of which the phone knows only the id: a message can come from a new user or group. */
export async function askForNames(messages: readonly ChatMessage[]) {
  for (const message of messages) {
    const chatId = chatIdOf(message) ?? ''
    const chat = `${AppGlobals.chatUserTable} ${chatId}`
    if (asked.has(chat)) continue
    asked.add(chat)
    try {
      await fetchName(isInGroup(message) ? UserFetchType.group : UserFetchType.one, chatId)
    } catch (error) {
      asked.delete(chat)
      AppLogger.warning(error, 'askForNames')
    }
  }
}
