import { filter, merge, Subject, Subscription, skip, throttleTime } from 'rxjs'
import { attempt } from '@/core/attempt'
import { AppBloc, BlocStateBase } from '@/core/bloc/AppBloc'
import { InitialState, TripleState } from '@/core/bloc/states'
import { type ChatChange, ChatSocketManager } from '@/im/ChatSocketManager'
import { chatIdOf } from '@/im/chatId'
import { ChatMessageDao, type PageEdge } from '@/im/database/ChatMessageDao'
import { type ChatMessage, SendStatus } from '@/models/ChatMessage'
import { databaseState } from '@/platform/database'
import { showToast } from '@/platform/showToast'

/** Throttles: after days offline, thousands of messages come within seconds. */
const pause = 200
/** How many messages are added to an open chat at once, after time offline. */
const mostMissed = 500

/** A part of a chat, oldest first. */
export class MessagesState extends BlocStateBase {
  constructor(
    readonly messages: readonly ChatMessage[],
    /** Changes when the list was loaded anew, at another place of the chat. */
    readonly part: number,
    /** Whether the newest message is in it. */
    readonly hasNewest: boolean,
    /** How often the user has gone back to the end, by writing something or by leaving the field. */
    readonly returns: number,
  ) {
    super()
  }
}

/**
 * The messages of a chat, read from the tables page by page, and those that arrive meanwhile. `load` starts anew: at a message,
 * or at the newest.
 */
export class ChatMessageListBloc extends AppBloc {
  private messages: ChatMessage[] = []
  private part = 0
  /** Counts the loads: the result of an older one is dropped. */
  private asked = 0
  private hasOldest = false
  private hasNewest = true
  private returns = 0
  private isLoadingMore = false
  private readonly news = new Subject<void>()
  private readonly subscriptions = new Subscription()

  constructor(
    private readonly chatId: string,
    startMessageId?: string,
  ) {
    super(new InitialState())
    const returned = databaseState.pipe(
      skip(1),
      filter((state) => state === 'stored'),
    )
    const missed = ChatSocketManager.changes.pipe(filter(({ kind }) => kind === 'offline'))
    this.subscriptions.add(ChatSocketManager.changes.subscribe((change) => this.take(change)))
    this.subscriptions.add(merge(returned, missed).subscribe(() => this.catchUp()))
    const calmNews = this.news.pipe(throttleTime(pause, undefined, { leading: true, trailing: true }))
    this.subscriptions.add(calmNews.subscribe(() => this.show()))
    this.load(startMessageId)
  }

  override close() {
    super.close()
    this.subscriptions.unsubscribe()
  }

  /** Loads the next page at one end, if there is one. Scrolling calls this again and again. */
  async loadMore(side: 'older' | 'newer') {
    const edge = this.edgeAt(side)
    if (this.isLoadingMore || !edge) return
    this.isLoadingMore = true
    const { part } = this
    const page = await attempt('ChatMessageListBloc', () => ChatMessageDao.chatPage(this.chatId, edge))
    this.isLoadingMore = false
    if (!page || part !== this.part) return
    const isNewer = side === 'newer'
    if (page.length === 0 && isNewer) this.hasNewest = true
    if (page.length === 0 && !isNewer) this.hasOldest = true
    const first = isNewer ? this.messages.length : 0
    this.messages.splice(first, 0, ...page.reverse())
    // Messages on screen keep their time lines. Only the first one below an older page may lose its own.
    const marked = isNewer ? page.map((_, place) => first + place) : [page.length]
    for (const place of marked) this.markTime(place)
    this.show()
  }

  async load(messageId?: string) {
    const asked = ++this.asked
    if (this.state instanceof TripleState) this.emit(new InitialState())
    const page = await attempt('ChatMessageListBloc', () =>
      messageId ? ChatMessageDao.messagesAround(this.chatId, messageId) : ChatMessageDao.chatPage(this.chatId),
    )
    if (asked !== this.asked) return
    if (!page) return this.emit(new TripleState({ message: '加载失败' }))
    this.messages = page.reverse()
    this.hasOldest = page.length === 0
    this.hasNewest = !messageId
    this.part++
    this.show()
  }

  /** Scrolls to the end, if the user has scrolled up. */
  returnToEnd() {
    if (this.part === 0) return
    this.returns++
    this.show()
  }

  private edgeAt(side: 'older' | 'newer'): PageEdge | undefined {
    const [first, last] = [this.messages[0]?.msgid, this.messages.at(-1)?.msgid]
    if (side === 'older') return this.hasOldest || !first ? undefined : { olderThan: first }
    return this.hasNewest || !last ? undefined : { newerThan: last }
  }

  private take(change: ChatChange) {
    if (this.part === 0) return
    if (change.kind === 'message' && chatIdOf(change.message) === this.chatId) {
      this.insert(change.message, change.replaces)
      this.news.next()
    }
    if (change.kind === 'status') this.setStatus(change.msgid, change.status, change.reason)
  }

  private setStatus(msgid: string, status: SendStatus, reason = '') {
    const message = this.messages.findLast((other) => other.msgid === msgid)
    if (!message) return
    message.sendStatu = status
    if (reason) showToast(reason)
    this.news.next()
  }

  private insert(message: ChatMessage, oldId = message.msgid) {
    const { msgid = '' } = message
    const known = this.messages.findLastIndex((other) => other.msgid === oldId)
    if (known >= 0) this.messages.splice(known, 1)
    const isWrittenHere = known < 0 && message.sendStatu === SendStatus.onItsWay
    if (isWrittenHere) this.returns++
    const place = this.messages.findLastIndex((other) => (other.msgid ?? '') < msgid) + 1
    const isElsewhere =
      known < 0 && ((place === 0 && !this.hasOldest) || (place === this.messages.length && !this.hasNewest))
    // The user has written it, and wants to see it: load the end of the chat.
    if (isElsewhere && isWrittenHere) this.load()
    if (isElsewhere) return
    this.messages.splice(place, 0, message)
    this.markTime(place)
    // A late message may show the time in place of the next one.
    this.markTime(place + 1)
  }

  /** Decides whether the time shows above a message: see `markTimes`. */
  private markTime(place: number) {
    const message = this.messages[place]
    const anchor = this.messages.findLast(({ showTime }, other) => other < place && showTime === 1)
    if (anchor && message) anchor.markTimeDivider(message)
    else if (message) message.showTime = 1
  }

  /** Adds messages that were stored without a change event for each: after time offline, or while the database was elsewhere. */
  private async catchUp() {
    const first = this.messages[0]?.msgid
    if (!first) return this.load()
    // Scrolling loads what comes after a found part.
    const end = this.hasNewest ? '~' : (this.messages.at(-1)?.msgid ?? '')
    // From the first one on: missed messages may stand between those that are here, above one that was written offline. If that is the
    // first of the chat, they stand above it, and scrolling loads nothing older.
    const newerThan = this.hasOldest ? '' : first
    const size = this.messages.length + mostMissed
    const page = await attempt('ChatMessageListBloc', () => ChatMessageDao.chatPage(this.chatId, { newerThan }, size))
    for (const message of page?.toReversed() ?? []) {
      const { msgid = '', sendStatu } = message
      const known = this.messages.find((other) => other.msgid === msgid)
      if (known) known.sendStatu = sendStatu
      else if (msgid < end) this.insert(message)
    }
    // More have come: a user at the end gets the end loaded anew, others go on reading.
    if (page?.length === size) {
      const last = page[0]?.msgid ?? ''
      this.messages = this.messages.filter(({ msgid = '' }) => msgid <= last)
      this.hasNewest = false
    }
    this.show()
  }

  private show() {
    this.emit(new MessagesState([...this.messages], this.part, this.hasNewest, this.returns))
  }
}
