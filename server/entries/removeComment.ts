import type { Ground } from '../ground.ts'
import type { Comment } from '../tables/reactions.ts'

/** Deletes a comment; with a top-level one, also its replies. */
export function removeComment({ store, relations }: Ground, comment: Comment) {
  const { comments } = store.tables
  const isFloor = comment.floorId === undefined
  const replies = isFloor ? relations.commentsOf(comment.entryId).filter(({ floorId }) => floorId === comment.id) : []
  store.inOneGo(() => {
    for (const { id } of [comment, ...replies]) comments.remove(String(id))
  })
}
