import { messageKinds } from '@/agreed/messageKinds'
import { Relation } from '@/agreed/Relation'
import { AlertEvent, eventBus } from '@/core/eventBus'
import { parseMapString } from '@/core/parseMapString'
import type { ChatFrame } from '@/im/ChatFrame'
import type { ChatChange } from '@/im/ChatSocketManager'
import { chatIdOf } from '@/im/chatId'
import { chatSounds } from '@/im/chatSounds'
import { ChatBlobDao, type ChatMedia } from '@/im/database/ChatBlobDao'
import { ChatContactDao } from '@/im/database/ChatContactDao'
import { ChatMessageDao } from '@/im/database/ChatMessageDao'
import { InteractionNoticeDao } from '@/im/database/InteractionNoticeDao'
import type { NoticeMessageRecord } from '@/im/database/NoticeMessageRecord'
import { listTimes } from '@/im/fetchLists'
import { frameTime } from '@/im/frameTime'
import { isSilenced } from '@/im/isSilenced'
import { AppGlobals } from '@/models/AppGlobals'
import type { ChatConversation } from '@/models/ChatConversation'
import { type ChatMessage, SendStatus } from '@/models/ChatMessage'
import { setBadge } from '@/models/mainTabs'
import type { Statement } from '@/platform/SqlDatabase'
import { noticeIdOf, type Standing } from './readStanding'

/**
 * Relations that follow from messages and groups. All others are known from the server's lists, so an old frame must not set
 * them.
 */
const lasting = Relation.wrote | Relation.member | Relation.self | Relation.group

const listOf = ({ isGroup }: ChatConversation) => (isGroup ? 'groups' : 'people')

const isOnScreen = (chatId: string | undefined) =>
  chatId !== undefined && AppGlobals.currentChatUser?.username === chatId

/** The effects of one frame. They are collected before anything is stored, so a frame that cannot be read changes nothing. */
export class News {
  readonly statements: Statement[] = []
  readonly changes: ChatChange[] = []
  /** Messages of chats whose name is not known yet: see `askForNames`. */
  readonly nameless: ChatMessage[] = []
  /** Sounds, dots, alerts and events, which follow when everything is stored. For each key, only the last one runs. */
  readonly announcements = new Map<string, () => void>()
  /** A message of a blocked user: it is neither stored nor acknowledged. */
  isUnheard = false
  /** The bytes of a picture or a recording. */
  media?: ChatMedia

  constructor(
    readonly frame: ChatFrame,
    private readonly standing: Standing,
    private readonly isOffline: boolean,
  ) {}

  /** The frame was received before. */
  get isRepeated() {
    return this.standing.repeated.has(this.frame.msgid ?? '')
  }

  /** A message that the user has written, here or on another device. Order cards are none, though `from` may be the user. */
  get isOwnMessage() {
    const { ctrl = '', from, msgtype } = this.frame
    const isSpoken = ['one', 'group'].includes(ctrl) && msgtype !== messageKinds.orderCard
    return isSpoken && from === AppGlobals.currentUser?.username
  }

  /** Whether the frame was sent before the server made its list: see `listTimes`. */
  isHistory(list: keyof typeof listTimes) {
    return Number(this.frame.send_tm) < listTimes[list]
  }

  /**
   * Whether a friend request is settled: it is older than the server's list, or it was missed offline, and its sender is a
   * friend by now.
   */
  private isAnswered(asker: ChatConversation | undefined) {
    const isFriend = asker !== undefined && (asker.relation & Relation.friends) === Relation.friends
    return this.isHistory('requests') || (this.isOffline && isFriend)
  }

  /** Frames that were missed offline make no sound and no alert. */
  get isSilent() {
    return this.isOffline || this.isHistory('groups')
  }

  contact(username: unknown): ChatConversation | undefined {
    return this.standing.contacts.get(String(username))
  }

  /** Whether the user wants to hear of `speaker` in a chat: see `isSilenced`. */
  isHeard(chatId: unknown, speaker: unknown = this.frame.from) {
    return !isSilenced(this.contact(chatId), this.contact(speaker))
  }

  /** `replace`: the relation replaces the old one, instead of being added. */
  storeContact(contact: ChatConversation, change: 'merge' | 'replace' = 'merge') {
    const { username } = contact
    if (!username) throw new Error('A contact without a user name')
    const before = this.contact(username)
    // Frames do not carry the user's own settings. A new group is blocked if its creator is: see `isSilenced`.
    contact.shield = (before ?? this.contact(contact.maker))?.shield ?? 0
    contact.disturb = before?.disturb ?? 0
    const isOld = contact.relation === Relation.hasAsked ? this.isAnswered(before) : this.isHistory(listOf(contact))
    if (isOld) contact.relation &= lasting
    this.statements.push(ChatContactDao.upsertStatement(contact, isOld ? 'fill' : change))
    // For the next frames of this batch. A known person stays as stored: the frame tells less.
    if (contact.isGroup || !before?.nickname) this.standing.contacts.set(username, contact)
  }

  /** Stores a message, unread unless its chat is open or it is marked as read. */
  storeMessage(message: ChatMessage) {
    if (!message.msgid || !chatIdOf(message)) throw new Error('A message without an id or a chat')
    message.isRead ??= Number(this.frame.isRead === 1 || isOnScreen(chatIdOf(message)))
    message.sendStatu = SendStatus.delivered
    const { msgid = '', msgtype = '' } = message
    this.statements.push(...ChatMessageDao.storeStatements(message))
    if (this.media) this.statements.push(...ChatBlobDao.mediaStatements(msgid, msgtype, this.media))
    this.changes.push({ kind: 'message', message })
    const chat = this.contact(chatIdOf(message))
    if (!chat?.nickname && !chat?.real_name) this.nameless.push(message)
  }

  /** `isNews`: it is unread. */
  storeNotice(notice: NoticeMessageRecord, isNews = true) {
    const { ctrl = '', data } = notice
    if (Object.keys(parseMapString(data)).length === 0) throw new Error('An empty notice')
    const msgid = noticeIdOf(this.frame)
    Object.assign(notice, { msgid, send_tm: frameTime(this.frame), readflag: Number(!isNews) })
    this.statements.push(InteractionNoticeDao.storeStatement(notice))
    this.changes.push({ kind: 'notice', ctrl, msgid })
  }

  showDot(tab: number) {
    this.announcements.set(`dot ${tab}`, () => setBadge(tab, 1))
  }

  /** Plays the sound for news in a chat, unless it is muted, or a step of the user's own. */
  ring(chatId: string | undefined) {
    if (this.isSilent || this.frame.isRead === 1 || this.contact(chatId)?.disturb === 1) return
    const sound = isOnScreen(chatId) ? 'playChatSound' : 'playNotifySound'
    this.announcements.set('sound', () => chatSounds[sound]())
  }

  alert(text: string, endsSession = false) {
    this.announcements.set('alert', () => eventBus.fire(new AlertEvent(text, endsSession)))
  }
}
