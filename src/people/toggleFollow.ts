import { requireLogin } from '@/auth/requireLogin'
import { AppLogger } from '@/core/AppLogger'
import { eventBus, FollowChangedEvent } from '@/core/eventBus'
import { oneAtATime } from '@/core/oneAtATime'
import { postMyFocus } from './postMyFocus'

/** A record with a user who can be followed: the user's own record, or an entry with its author. */
export interface Followed {
  username?: string
  nickname?: string
  photo?: string
  /** The name of `photo` in a `UserProfile`. */
  photo_url?: string
  /** "1": the signed-in user follows this user. */
  do_focus?: string
}

const run = oneAtATime()

/** Follows or unfollows a user, as a tap on the follow button. A guest gets to the login instead. */
export const toggleFollow = (user: Followed) =>
  requireLogin(() => run(() => follow(user, user.do_focus !== '1'), user.username))

async function follow(user: Followed, follows: boolean) {
  const { username = '' } = user
  const isFollowed = await postMyFocus(username, follows)
  if (isFollowed === undefined) return
  eventBus.fire(new FollowChangedEvent(username, isFollowed))
  tellChats(user, isFollowed)
}

/** Updates the tables of the chats, too. In the background, because their code is loaded only after the first screen. */
async function tellChats(user: Followed, isFollowed: boolean) {
  try {
    const { storeFollow } = await import('@/im/database/storeFollow')
    const { username = '', nickname, photo_url, photo = photo_url } = user
    await storeFollow({ username, nickname, photo }, isFollowed)
  } catch (error) {
    AppLogger.error(error, 'tellChats')
  }
}
