import { Answer } from '../../src/agreed/answers.ts'
import { OrderStatus } from '../../src/agreed/OrderStatus.ts'
import { Refusal } from '../call.ts'
import { entryInMenu, ownEntry } from '../entries/ownEntry.ts'
import { removeEntry } from '../entries/removeEntry.ts'
import type { LocalServer } from '../LocalServer.ts'

/** Hides entries of others from a user's feeds, and deletes the user's own. */
export function removalsArea(server: LocalServer) {
  const { store } = server
  const { dislikes, orders } = store.tables

  server.on('POST', '/main/unlike/', 'user', (call) => {
    const entry = entryInMenu(server, call)
    dislikes.put({ username: call.me.username, entryId: entry.id })
  })

  for (const path of ['/works/up_works/', '/works/up_guest_works/']) {
    server.on('DELETE', path, 'user', (call) => {
      const work = ownEntry(server, call, 'works_id', 'work')
      server.lateRequests.refuse(call, `work ${work.orderId ?? work.id}`)
      removeEntry(server, work)
    })
  }

  server.on('DELETE', '/works/up_article/', 'user', (call) => {
    const article = ownEntry(server, call, 'article_id', 'article')
    server.lateRequests.refuse(call, `text ${article.draftId ?? article.id}`)
    removeEntry(server, article)
  })

  server.on('DELETE', '/comments/consumer_feedback/', 'user', (call) => {
    const story = ownEntry(server, call, 'story_id', 'story')
    const haveBothWritten = orders.get(story.orderId)?.status === OrderStatus.ratedByBoth
    if (story.stars && !haveBothWritten) throw new Refusal(Answer.notBothRated, '双方互评后才可以删除哟~')
    server.lateRequests.refuse(call, `story ${story.orderId}`)
    removeEntry(server, story)
  })
}
