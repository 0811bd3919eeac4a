import { Relation } from '@/agreed/Relation'
import { navigator, type RouteArgs } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { rememberPlace } from '@/core/rememberPlace'
import { AppGlobals } from '@/models/AppGlobals'
import { ChatConversation } from '@/models/ChatConversation'
import { ChatContactDao } from './database/ChatContactDao'

export interface ChatPageArguments {
  /** The partner or the group first, then the signed-in user or the group's members. */
  members: ChatConversation[]
  /** The message to begin at, instead of the latest. */
  msgid?: string
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/chatPage': ChatPageArguments
  }
}

const isChatPage = (page: RouteArgs) => page.name === RouteTable.chatPage

/** A chat and its people as the tables have them now. Fewer than two: the phone does not know the group. */
export async function readMembers(conversation: ChatConversation): Promise<ChatConversation[]> {
  const { username = '', isGroup } = conversation
  if (isGroup) return ChatContactDao.listGroupMembers(username)
  const partner = (await ChatContactDao.findByUsername(username)) ?? conversation
  const user = AppGlobals.currentUser
  if (!user) return []
  const { username: me, nickname, photo_url } = user
  return [partner, ChatConversation.of({ username: me, nickname, photo_url, relation: Relation.self, role: 'account' })]
}

/**
 * Opens the chat with a person or a group, from anywhere. There is one chat page at a time: another chat takes its place.
 * Resolves with whether there is such a chat: the phone may not know a new group yet. It stays closed when the user has gone on
 * to something else meanwhile.
 */
export async function openChat(conversation: ChatConversation, msgid?: string): Promise<boolean> {
  const isThisChat = (page: RouteArgs) =>
    isChatPage(page) && (page.arguments.members as ChatConversation[])[0]?.username === conversation.username
  if (!msgid && navigator.pages.some(isThisChat)) {
    navigator.popUntil(isThisChat)
    return true
  }
  const isHere = rememberPlace()
  const members = await readMembers(conversation)
  if (members.length < 2) return false
  if (!isHere()) return true
  const hasChat = navigator.pages.some(isChatPage)
  const keep = (page: RouteArgs) => !hasChat || page.name === RouteTable.mainTabPage
  navigator.pushAndRemoveUntil(RouteTable.chatPage, keep, { members, msgid })
  return true
}
