import { BehaviorSubject, filter, merge, type Subscription, startWith, switchMap, throttleTime } from 'rxjs'
import { attempt } from '@/core/attempt'
import { badges, MainTab, setBadge } from '@/models/mainTabs'
import { databaseState } from '@/platform/database'
import { ChatSocketChannel } from './ChatSocketChannel'
import { ChatSocketManager } from './ChatSocketManager'
import { ChatDatabase, orderCardsOnly, tableOf } from './database/ChatDatabase'
import { interactionKinds, officialKinds } from './database/InteractionNoticeDao'
import { OfflineWindow } from './OfflineWindow'

/** The number of unread messages, and of unread notices of each kind. */
type Counts = Record<string, number | undefined>

/** Throttles: after days offline, thousands of changes come within seconds. */
const pause = 200

/** An order card stands in its chat and among the notices: it counts in both, and is read in both at once. */
class UnreadCounts {
  constructor(private readonly counts: Counts) {}

  /** Of notices of some kinds, such as "like", or of "cards". */
  of(...kinds: string[]): number {
    return kinds.reduce((sum, kind) => sum + (this.counts[kind] ?? 0), 0)
  }

  /** The tabs 会话, 互动 and 通知. */
  get tabs(): [chats: number, interactions: number, notices: number] {
    return [this.of('messages'), this.of(...interactionKinds), this.of('cards', ...officialKinds)]
  }
}

export async function readUnread(): Promise<UnreadCounts> {
  const database = await ChatDatabase.open()
  const rows = await database.query<{ kind: string; count: number }>(
    `select 'messages' as kind, count(*) as count from ${tableOf.messages} where isRead = 0
      union all select 'cards', count(*) from ${tableOf.messages} where isRead = 0 and ${orderCardsOnly}
      union all select ctrl, count(*) from ${tableOf.notices} where readflag = 0 group by ctrl`,
  )
  return new UnreadCounts(Object.fromEntries(rows.map(({ kind, count }) => [kind, count])))
}

let subscription: Subscription | undefined

function tell(counts: UnreadCounts) {
  const before = unreadCounts.value?.tabs
  unreadCounts.next(counts)
  // A tap on the main tab has removed its dot: only more news brings it back.
  const isNews = counts.tabs.some((count, tab) => count > (before?.[tab] ?? 0) && tab !== unreadCounts.watched)
  const total = counts.tabs.reduce((sum, count) => sum + count)
  if (isNews || badges.value[MainTab.messages]) setBadge(MainTab.messages, total)
}

/** On a new phone the tables fill only now: their first counts would be too low. */
const isFilling = () => ChatSocketChannel.state.value !== 'up' && !OfflineWindow.hasBegun()

/**
 * The unread counts behind all badges and dots. They are counted anew in the tables after each change, and undefined until the
 * phone has fetched its messages once.
 */
export const unreadCounts = Object.assign(new BehaviorSubject<UnreadCounts | undefined>(undefined), {
  /** The tab whose notices are on screen: more of them are no news. */
  watched: undefined as number | undefined,

  start() {
    subscription?.unsubscribe()
    const returned = databaseState.pipe(filter((state) => state === 'stored'))
    subscription = merge(ChatSocketManager.changes, returned)
      .pipe(
        startWith(undefined),
        throttleTime(pause, undefined, { leading: true, trailing: true }),
        switchMap(() => attempt('unreadCounts', readUnread)),
      )
      .subscribe((counts) => counts && !isFilling() && tell(counts))
  },

  end() {
    subscription?.unsubscribe()
    unreadCounts.next(undefined)
  },
})
