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

/** The lists alone tell what somebody is to the user. These values come from the chats themselves. */
const lasting = Relation.wrote | Relation.member | Relation.self | Relation.group

const listOf = ({ isGroup }: ChatConversation) => (isGroup ? 'groups' : 'people')

const isOnScreen = (chatId: string | undefined) =>
  chatId !== undefined && AppGlobals.currentChatUser?.username === chatId

/** What one frame brings. It is collected first, so a frame that cannot be read changes nothing. */
export class News {
  readonly statements: Statement[] = []
  readonly changes: ChatChange[] = []
  /** Messages of chats whose name nobody has told. */
  readonly nameless: ChatMessage[] = []
  /** For the user, when everything is stored. Of several with one name, he hears or sees one. */
  readonly announcements = new Map<string, () => void>()
  /** Said by whom the user has blocked: it leaves no trace here, and is not acknowledged. */
  isUnheard = false
  /** The bytes of a picture or a recording. */
  media?: ChatMedia

  constructor(
    readonly frame: ChatFrame,
    private readonly standing: Standing,
    private readonly isOffline: boolean,
  ) {}

  /** It has come before. */
  get isRepeated() {
    return this.standing.repeated.has(this.frame.msgid ?? '')
  }

  /** Written here or on another device of the user's. An order card is none, whoever stands in it. */
  get isOwnMessage() {
    const { ctrl = '', from, msgtype } = this.frame
    const isSpoken = ['one', 'group'].includes(ctrl) && msgtype !== messageKinds.orderCard
    return isSpoken && from === AppGlobals.currentUser?.username
  }

  /** See `listTimes`. */
  isHistory(list: keyof typeof listTimes) {
    return Number(this.frame.send_tm) < listTimes[list]
  }

  /** Whether a request for friendship is settled: the lists tell, or he who has asked is a friend by now. */
  private isAnswered(asker: ChatConversation | undefined) {
    const isFriend = asker !== undefined && (asker.relation & Relation.friends) === Relation.friends
    return this.isHistory('requests') || (this.isOffline && isFriend)
  }

  /** News of the time away makes no sound and no alert. */
  get isSilent() {
    return this.isOffline || this.isHistory('groups')
  }

  contact(username: unknown): ChatConversation | undefined {
    return this.standing.contacts.get(String(username))
  }

  /** Whether the user hears what somebody does in a chat. */
  isHeard(chatId: unknown, speaker: unknown = this.frame.from) {
    return !isSilenced(this.contact(chatId), this.contact(speaker))
  }

  /** `replace`: his relation is exactly this. */
  storeContact(contact: ChatConversation, change: 'merge' | 'replace' = 'merge') {
    const { username } = contact
    if (!username) throw new Error('Nobody is named')
    const before = this.contact(username)
    // What the user has set is told by no frame. A new group begins as whoever makes it: see `isSilenced`.
    contact.shield = (before ?? this.contact(contact.maker))?.shield ?? 0
    contact.disturb = before?.disturb ?? 0
    const isOld = contact.relation === Relation.hasAsked ? this.isAnswered(before) : this.isHistory(listOf(contact))
    if (isOld) contact.relation &= lasting
    this.statements.push(ChatContactDao.upsertStatement(contact, isOld ? 'fill' : change))
    // For the frames behind this one. Of a known person the record tells less.
    if (contact.isGroup || !before?.nickname) this.standing.contacts.set(username, contact)
  }

  /** It is unread, unless its chat is open or it says otherwise. */
  storeMessage(message: ChatMessage) {
    if (!message.msgid || !chatIdOf(message)) throw new Error('It belongs to no chat')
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
    if (Object.keys(parseMapString(data)).length === 0) throw new Error('It says nothing')
    const msgid = noticeIdOf(this.frame)
    Object.assign(notice, { msgid, send_tm: frameTime(this.frame), readflag: Number(!isNews) })
    this.statements.push(InteractionNoticeDao.storeStatement(notice))
    this.changes.push({ kind: 'notice', ctrl, msgid })
  }

  showDot(tab: number) {
    this.announcements.set(`dot ${tab}`, () => setBadge(tab, 1))
  }

  /** For news in a chat, unless it is muted. The user's own steps are none. */
  ring(chatId: string | undefined) {
    if (this.isSilent || this.frame.isRead === 1 || this.contact(chatId)?.disturb === 1) return
    const sound = isOnScreen(chatId) ? 'playChatSound' : 'playNotifySound'
    this.announcements.set('sound', () => chatSounds[sound]())
  }

  alert(text: string, endsSession = false) {
    this.announcements.set('alert', () => eventBus.fire(new AlertEvent(text, endsSession)))
  }
}
