import type { Ground } from '../ground.ts'
import type { Account } from '../tables/people.ts'
import { isFollowing, photographerScore } from './userRecord.ts'
import { flag } from './values.ts'

/** A user in a list. `can_at`: the viewer may mention this user. */
export function followedRecord(server: Ground, account: Account, viewer: Account | undefined) {
  const { follows } = server.store.tables
  const score = photographerScore(server, account.username)
  const isOpen = !account.onlyFollowedMention || (viewer && follows.has(`${account.username} ${viewer.username}`))
  return {
    username: account.username,
    nickname: account.nickname,
    photo: account.photo,
    photo_url: account.photo,
    ...(score === undefined ? {} : { score }),
    is_show_camerist: flag(account.isPhotographer),
    do_focus: flag(isFollowing(server, viewer, account.username)),
    remark: '',
    can_at: flag(Boolean(isOpen)),
  }
}
