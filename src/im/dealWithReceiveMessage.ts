import { AppLogger } from '@/core/AppLogger'
import { AppGlobals } from '@/models/AppGlobals'
import { askForNames } from './askForNames'
import type { ChatFrame } from './ChatFrame'
import type { HandledFrames } from './ChatSocketManager'
import { ChatDatabase } from './database/ChatDatabase'
import { News } from './incoming/News'
import { readMedia } from './incoming/readMedia'
import { readStanding } from './incoming/readStanding'
import { fetchNewGroup, takeGroupChange, takeNewGroup } from './incoming/takeGroup'
import { announceOrder, takeAcceptance, takeMessage, takeRelation, takeRequest } from './incoming/takeMessage'
import { takeDecision, takeFollow, takeLike, takeMutualFollow, takeNotice, takeStory } from './incoming/takeNotice'
import { OfflineWindow } from './OfflineWindow'

/** What the server sends by itself. */
const takers: Record<string, ((news: News) => void) | undefined> = {
  one: takeMessage,
  group: takeMessage,
  askf: takeRequest,
  acceptf: takeAcceptance,
  relation: takeRelation,
  order: announceOrder,
  addg: takeNewGroup,
  adx: takeGroupChange,
  comment: takeNotice,
  at: takeNotice,
  activity: takeNotice,
  like: takeLike,
  focus: takeFollow,
  system: takeDecision,
  addf_focus: takeMutualFollow,
  dynamic_notice: takeStory,
  exit: (news) => news.alert(String(news.frame.data ?? ''), true),
}

/** What takes time, and has to be there before anything is written. */
async function prepare(news: News) {
  if (news.isRepeated) return
  news.media = await readMedia(news.frame)
  if (news.frame.ctrl === 'adx') await fetchNewGroup(news)
}

/** Nothing is told twice. Only the user's own message may come back: then it is delivered. */
function take(news: News) {
  const { frame } = news
  if (news.isRepeated && !news.isOwnMessage) return
  const taker = takers[frame.ctrl ?? '']
  if (taker) taker(news)
  else news.changes.push({ kind: 'frame', ctrl: frame.ctrl ?? '', frame })
}

/** One frame that cannot be read must not cost the others. The log names it, never its content. */
async function attempt(all: readonly News[], step: (news: News) => unknown): Promise<News[]> {
  const done: News[] = []
  for (const news of all) {
    try {
      await step(news)
      done.push(news)
    } catch (error) {
      const { ctrl, msgtype, msgid } = news.frame
      AppLogger.error(error, `frame ${ctrl} ${msgtype} ${msgid}`)
    }
  }
  return done
}

/** Everything is stored by now: no sound or dot that fails may change that. */
function announce(all: readonly News[]) {
  for (const say of new Map(all.flatMap(({ announcements }) => [...announcements])).values()) {
    try {
      say()
    } catch (error) {
      AppLogger.error(error, 'dealWithReceiveMessage')
    }
  }
}

/** Takes in what the server has sent: see `FrameHandler`. One trip to the database reads, another writes. */
export async function dealWithReceiveMessage(frames: readonly ChatFrame[], offline: boolean): Promise<HandledFrames> {
  const account = AppGlobals.currentUser?.username
  const database = await ChatDatabase.open()
  const standing = await readStanding(database, frames)
  const all = frames.map((frame) => new News(frame, standing, offline))
  const taken = await attempt(all, async (news) => {
    // Where that fails, the frame itself still tells the most.
    await attempt([news], prepare)
    take(news)
  })
  // The user may have left meanwhile, and somebody else may have come.
  if (AppGlobals.currentUser?.username !== account) return { received: [], changes: [] }
  await database.transaction(taken.flatMap(({ statements }) => statements))

  // Also what could not be read: it would not be better the next time.
  const come = frames.map(({ msgid }) => msgid).filter((msgid) => msgid !== undefined)
  for (const msgid of come) OfflineWindow.record(msgid)
  const unheard = new Set(taken.flatMap(({ isUnheard, frame }) => (isUnheard ? frame.msgid : [])))
  announce(taken)
  askForNames(taken.flatMap(({ nameless }) => nameless))
  return { received: come.filter((msgid) => !unheard.has(msgid)), changes: taken.flatMap(({ changes }) => changes) }
}
