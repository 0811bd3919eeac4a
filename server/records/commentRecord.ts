import { timeText } from '../clock.ts'
import type { Ground } from '../ground.ts'
import type { Account } from '../tables/people.ts'
import type { Comment } from '../tables/reactions.ts'
import { flag } from './values.ts'

/** A top-level comment with all its replies, oldest first. */
export function floorRecord(server: Ground, floor: Comment, replies: readonly Comment[], viewer?: Account) {
  return {
    ...commentRecord(server, floor, viewer),
    sub_cnt: replies.length,
    sub_floor: replies.map((reply) => ({
      ...commentRecord(server, reply, viewer),
      sub_floor_id: reply.id,
      sub_cnt: 0,
    })),
  }
}

function commentRecord({ store, relations }: Ground, comment: Comment, viewer?: Account) {
  const { accounts, likes } = store.tables
  const author = accounts.get(comment.from)
  return {
    floor_id: comment.floorId ?? comment.id,
    from_user: comment.from,
    nickname: author?.nickname ?? '',
    photo: author?.photo ?? '',
    to_user: comment.to,
    to_user_nickname: accounts.get(comment.to)?.nickname ?? '',
    comment: comment.text,
    tm: timeText(comment.at),
    like_cnt: relations.likesOf.count(String(comment.id)),
    do_thumb_up: flag(viewer !== undefined && likes.has(`${viewer.username} ${comment.id}`)),
  }
}
