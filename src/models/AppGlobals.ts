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
  /** The signed-in user, for views that follow him. He is changed in place: they read the fields that they show. */
  readonly user = new BehaviorSubject<UserProfile | undefined>(undefined)
  /** The login page has been opened for the present end of a session. */
  sessionExpiredHandled = false
  notificationSettings: NotificationSettings | undefined

  // Every account on the device has chat tables of its own.
  chatUserTable = initialTables.chatUserTable
  chatMessageTable = initialTables.chatMessageTable
  chatGroupTable = initialTables.chatGroupTable
  officialMessageTable = initialTables.officialMessageTable

  /** The chat whose end is on screen, in an app that is looked at: what comes there counts as read. */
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
