/*
 * Shows a feed of works in the app's own list, without a server, and counts cards in two ways.
 * While it scrolls, the articles in the DOM are counted; after a like, the works whose count of
 * likes was read. The works note those reads in a set shared by the module, which is emptied just
 * before the like.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { PagedListBloc } from '@/core/bloc/PagedListBloc'
import { AppGlobals } from '@/models/AppGlobals'
import type { FeedEntry } from '@/models/entries/FeedEntry'
import { WorksItem } from '@/models/entries/WorksItem'
import { ImageItem } from '@/models/ImageItem'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { EntryList, entryListOptions } from '@/works/EntryList'

/** The ids of entries whose cards have been drawn. */
const drawn = new Set<string | undefined>()

function makeWork(place: number): WorksItem {
  // Seven heights from 720 to 1440, so that the cards are not all alike.
  const size = { width: 1080, height: 720 + (place % 7) * 120 }
  const work = WorksItem.of({ id: `w${place}`, title: `第${place}组`, imgs: [ImageItem.of(size)] })
  let likes = '0'
  // Drawing a card reads this count, which is how it is noticed. The setter is needed as well:
  // without it, a like could not store its new count.
  Object.defineProperty(work, 'liked_cnt', {
    get() {
      drawn.add(work.id)
      return likes
    },
    set(count: string) {
      likes = count
    },
  })
  return work
}

const frame = () => new Promise(requestAnimationFrame)

/** A feed of 500 entries, flung from end to end: the most cards in the page, and those that one like draws anew. */
export async function longFeed(): Promise<{ cards: number; drawnByLike: number }> {
  const entries = Array.from({ length: 500 }, (_, place) => makeWork(place))
  // Answers every request with the same entries and always promises more.
  const page = async () => ({ entries, hasMore: true })
  const bloc = new PagedListBloc<FeedEntry>({ fetchPage: page }, '', entryListOptions)
  const place = document.createElement('div')
  place.style.cssText = 'position: absolute; inset: 0'
  document.body.append(place)
  const root = createRoot(place)
  AppGlobals.currentUser = UserProfile.of({ username: '100000301' })
  flushSync(() => root.render(<EntryList bloc={bloc} />))
  while (!place.querySelector('article')) await frame()

  const scroller = [...place.querySelectorAll('div')].find((div) => getComputedStyle(div).overflowY === 'auto')
  let cards = 0
  for (let step = 0; scroller && step < 60; step++) {
    // 40 steps of 400 pixels go past the cards one by one, then 20 leaps of a twentieth of the
    // height each reach the end.
    scroller.scrollTop += step < 40 ? 400 : scroller.scrollHeight / 20
    await frame()
    cards = Math.max(cards, place.querySelectorAll('article').length)
  }

  // The list still draws what the last step brought into sight.
  for (let step = 0; step < 20; step++) await frame()
  // Answers the like at once, without a server.
  ApiClient.post = async () => new ApiResponse('90', { data: { content_liked_cnt: '1', do_thumb_up: '1' } })
  // Forgets the cards drawn while scrolling, so that only those after the click count.
  drawn.clear()
  place.querySelector<HTMLElement>('article [aria-pressed]')?.click()
  // The like shows first, and one more frame lets other cards draw too if they are going to.
  while (!place.querySelector('article [aria-pressed=true]')) await frame()
  await frame()
  const drawnByLike = drawn.size
  root.unmount()
  place.remove()
  return { cards, drawnByLike }
}
