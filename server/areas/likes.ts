import type { LocalServer } from '../app.ts'
import { Refusal } from '../call.ts'

export function likesArea(server: LocalServer) {
  const { store, clock, relations, notices } = server
  const { likes } = store.tables

  /** A toggle. What is gone can still lose its likes. */
  server.on('POST', '/usr/like_works/', 'user', (call) => {
    const { me } = call
    const entry = relations.findEntry(call.text('nid'), call.optionalText('status'), call.optionalText('to_username'))
    const isGone = !entry || relations.isGone(entry)
    const wasLiked = entry !== undefined && likes.remove(`${me.username} ${entry.id}`)
    if (isGone && !wasLiked) throw new Refusal('5003', '内容不存在')
    if (isGone) return { content_liked_cnt: '0' }
    if (!wasLiked) {
      store.inOneGo(() => {
        likes.put({ username: me.username, target: entry.id, at: clock.now() })
        notices.liked(entry, me)
      })
    }
    return { content_liked_cnt: String(relations.likesOf.count(entry.id)) }
  })
}
