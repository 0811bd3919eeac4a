/*
 * Shows the comments of a work in the app's own list, with answers made up here in place of the
 * server's. It scrolls through the floors and counts their like buttons in the DOM, then likes one
 * and counts the floors that are read again. The replaced methods of `ApiClient` are put back at
 * the end.
 */
import { createRef } from 'react'
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { CommentList } from '@/article/comments/CommentList'
import { ContentDetailBloc } from '@/article/comments/ContentDetailBloc'
import { AppGlobals } from '@/models/AppGlobals'
import type { CommentItem } from '@/models/entries/CommentItem'
import { WorksItem } from '@/models/entries/WorksItem'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient, ApiResponse } from '@/net/ApiClient'

const frame = () => new Promise(requestAnimationFrame)

/** A work with 1,000 floors, flung from end to end: the most floors in the page, and those that one like draws anew. */
export async function manyComments(): Promise<{ floors: number; drawnByLike: number }> {
  // Comments run from 2 to 80 characters, so the floors differ in height. None has a floor below
  // it, so a like button stands for one floor.
  const floors = Array.from({ length: 1000 }, (_, place) => ({
    ...{ floor_id: place + 1, from_user: '1', nickname: '小鱼', to_user: '2', to_user_nickname: '林见鹿' },
    ...{ comment: '好看'.repeat(1 + (place % 40)), tm: '2026-05-02 10:12:33', sub_floor: [] },
  }))
  const { get, post } = ApiClient
  // Only the request that begins at 0 gets the floors, all 1,000 together. Any other gets none, so
  // no floor comes twice.
  ApiClient.get = async (_, query) =>
    new ApiResponse('90', { data: query && 'range_begin' in query && query.range_begin === 0 ? floors : [] })
  ApiClient.post = async () => new ApiResponse('90', { data: { do_thumb_up: '1' } })
  AppGlobals.currentUser = UserProfile.of({ username: '100000301' })
  const comments = new ContentDetailBloc(WorksItem.of({ id: 'w1', type: '1' }))
  const place = document.createElement('div')
  place.style.cssText = 'position: absolute; inset: 0; display: flex'
  document.body.append(place)
  const root = createRoot(place)
  const scroller = createRef<HTMLDivElement>()
  flushSync(() =>
    root.render(<CommentList comments={comments} input={createRef()} scroller={scroller} header={null} />),
  )
  const hearts = () => place.querySelectorAll<HTMLElement>('[aria-pressed]')
  while (hearts().length === 0) await frame()

  let most = 0
  for (let step = 0; scroller.current && step < 60; step++) {
    // Small steps first, then leaps of a twentieth of the height, so that both slow and fast
    // scrolling count.
    scroller.current.scrollTop += step < 40 ? 400 : scroller.current.scrollHeight / 20
    await frame()
    most = Math.max(most, hearts().length)
  }

  // The list still draws what the last step brought into sight.
  for (let step = 0; step < 20; step++) await frame()
  const drawn = new Set<CommentItem>()
  // Reaches the floors that the list itself holds and makes each note when its `tm` is read, as
  // drawing does. This comes after the scrolling, whose reads must not count.
  comments.change((entries) => {
    for (const floor of entries) {
      const { tm } = floor
      Object.defineProperty(floor, 'tm', {
        get() {
          drawn.add(floor)
          return tm
        },
      })
    }
    return undefined
  })
  // Likes the first floor in the page at this moment, which after the scrolling is not the first
  // of the work.
  hearts()[0]?.click()
  while (!place.querySelector('[aria-pressed=true]')) await frame()
  // One frame more, in which other floors would draw as well.
  await frame()
  root.unmount()
  place.remove()
  Object.assign(ApiClient, { get, post })
  return { floors: most, drawnByLike: drawn.size }
}
