/*
 * Records a follow or an unfollow in the local tables, the notice first and then the contact.
 */
import { Relation } from '@/agreed/Relation'
import { ChatConversation } from '@/models/ChatConversation'
import { ChatContactDao } from './ChatContactDao'
import { InteractionNoticeDao } from './InteractionNoticeDao'

interface FollowedUser {
  username: string
  nickname?: string
  photo?: string
}

/** Updates contacts and notices after the user has followed or unfollowed another. */
export async function storeFollow({ username, nickname, photo }: FollowedUser, isFollowed: boolean) {
  await InteractionNoticeDao.storeFocusNotice(username, isFollowed)
  // Only the followed bit goes; a friend who is unfollowed stays a friend.
  if (!isFollowed) return ChatContactDao.removeRelation(username, Relation.followed)
  // A follow adds its relation to the contact, or creates the contact.
  await ChatContactDao.upsertOne(
    ChatConversation.of({ username, nickname, photo_url: photo, relation: Relation.followed, last_send_tm: '' }),
  )
}
