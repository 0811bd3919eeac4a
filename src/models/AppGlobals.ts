import { BehaviorSubject } from 'rxjs'
import type { NotificationSettings } from '@/storage/SystemSettingsStore'
import type { ChatConversation } from './ChatConversation'
import type { UserProfile } from './UserProfile'

const initialTables = {
  chatUserTable: 'chat_user',
  chatMessageTable: 'chat_message',
  chatGroupTable: 'chat_group',
  officialMessageTable: 'official_message',
}

/** The state of the whole application: who is signed in, and which chat is open. */
class Globals {
  /** The signed-in user, for views that show changes. The record is changed in place, so `useSubject` has to read the shown fields. */
  readonly user = new BehaviorSubject<UserProfile | undefined>(undefined)
  /** Whether the login page was opened already after the session had expired. */
  sessionExpiredHandled = false
  notificationSettings: NotificationSettings | undefined

  // Every account on the device has chat tables of its own.
  chatUserTable = initialTables.chatUserTable
  chatMessageTable = initialTables.chatMessageTable
  chatGroupTable = initialTables.chatGroupTable
  officialMessageTable = initialTables.officialMessageTable

  /** The chat whose latest messages are on screen, with the app in the foreground: new ones count as read. */
  currentChatUser: ChatConversation | undefined

  /** The signed-in user. Unset: a guest. */
  get currentUser(): UserProfile | undefined {
    return this.user.value
  }

  set currentUser(user: UserProfile | undefined) {
    this.user.next(user)
  }

  switchTablesTo(username: string) {
    this.chatUserTable = `${initialTables.chatUserTable}_${username}`
    this.chatMessageTable = `${initialTables.chatMessageTable}_${username}`
    this.chatGroupTable = `${initialTables.chatGroupTable}_${username}`
    this.officialMessageTable = `${initialTables.officialMessageTable}_${username}`
  }
}

export const AppGlobals = new Globals()
