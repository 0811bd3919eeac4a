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

/** Handlers for the frames that the server sends by itself. */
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

/** Asynchronous work that has to be done before a frame is handled: reading a picture, fetching an unknown group. */
async function prepare(news: News) {
  if (news.isRepeated) return
  news.media = await readMedia(news.frame)
  if (news.frame.ctrl === 'adx') await fetchNewGroup(news)
}

/** Skips frames that were handled before, except the user's own messages: when the server sends one back, it was delivered. */
function take(news: News) {
  const { frame } = news
  if (news.isRepeated && !news.isOwnMessage) return
  const taker = takers[frame.ctrl ?? '']
  if (taker) taker(news)
  else news.changes.push({ kind: 'frame', ctrl: frame.ctrl ?? '', frame })
}

/** Runs a step for each frame, and skips the frames that fail. The log names them, never their content. */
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

/**
 * Runs sounds, dots and events. Everything is stored by now, so a failure here is only logged: the frames still count as
 * received.
 */
function announce(all: readonly News[]) {
  for (const say of new Map(all.flatMap(({ announcements }) => [...announcements])).values()) {
    try {
      say()
    } catch (error) {
      AppLogger.error(error, 'dealWithReceiveMessage')
    }
  }
}

/** Handles what the server has sent: see `FrameHandler`. One database call reads, another writes. */
export async function dealWithReceiveMessage(frames: readonly ChatFrame[], offline: boolean): Promise<HandledFrames> {
  const account = AppGlobals.currentUser?.username
  const database = await ChatDatabase.open()
  const standing = await readStanding(database, frames)
  const all = frames.map((frame) => new News(frame, standing, offline))
  const taken = await attempt(all, async (news) => {
    // If this fails, the frame is handled all the same.
    await attempt([news], prepare)
    take(news)
  })
  // Another user may have signed in meanwhile.
  if (AppGlobals.currentUser?.username !== account) return { received: [], changes: [] }
  await database.transaction(taken.flatMap(({ statements }) => statements))

  // Also acknowledge frames that could not be read: they would fail again.
  const come = frames.map(({ msgid }) => msgid).filter((msgid) => msgid !== undefined)
  for (const msgid of come) OfflineWindow.record(msgid)
  const unheard = new Set(taken.flatMap(({ isUnheard, frame }) => (isUnheard ? frame.msgid : [])))
  announce(taken)
  askForNames(taken.flatMap(({ nameless }) => nameless))
  return { received: come.filter((msgid) => !unheard.has(msgid)), changes: taken.flatMap(({ changes }) => changes) }
}
