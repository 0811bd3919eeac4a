import { officialNotices } from '@/agreed/officialNotices'
import { Relation } from '@/agreed/Relation'
import { eventBus, LikesReceivedEvent } from '@/core/eventBus'
import { NoticeMessageRecord } from '@/im/database/NoticeMessageRecord'
import { PushService } from '@/im/PushService'
import { readPerson } from '@/im/readContacts'
import { AppGlobals } from '@/models/AppGlobals'
import { followBadge } from '@/models/mainTabs'
import type { NotificationSettings } from '@/storage/SystemSettingsStore'
import type { News } from './News'

/** The user's notification setting for each kind. Kinds without one are always wanted. */
const switches: Record<string, keyof NotificationSettings | undefined> = {
  like: 'notification_like',
  focus: 'notification_attention',
  comment: 'notification_review',
  at: 'notification_at',
  dynamic_notice: 'notification_dynamic',
}

function isWanted({ frame }: News) {
  const name = switches[frame.ctrl ?? '']
  return name === undefined || AppGlobals.notificationSettings?.[name] !== false
}

/** Drops notices about what a blocked user has done. */
const unlessBlocked = (take: (news: News) => void) => (news: News) => {
  const { from_username } = Object(news.frame.data)
  if (news.isHeard(from_username, from_username)) take(news)
}

const storeNotice = (news: News) =>
  news.storeNotice(NoticeMessageRecord.fromJson({ ctrl: news.frame.ctrl, data: news.frame.data }), isWanted(news))

/** Comments, mentions and messages about activities. */
export const takeNotice = unlessBlocked(storeNotice)

/** A decision of the staff. A new photographer is subscribed to the push messages for photographers at once. */
export function takeDecision(news: News) {
  storeNotice(news)
  if (Object(news.frame.data).type !== officialNotices.certified) return
  news.announcements.set('tags', () => PushService.setTags(['all', 'camerist']))
}

export const takeLike = unlessBlocked((news) => {
  storeNotice(news)
  // The count is the user's total, as of now.
  const { liked_cnt } = Object(news.frame.data)
  if (news.isSilent || liked_cnt === undefined) return
  news.announcements.set('likes', () => eventBus.fire(new LikesReceivedEvent(String(liked_cnt))))
})

export const takeFollow = unlessBlocked((news) => {
  storeNotice(news)
  const { from_username: username, from_nickname: nickname, from_photo: photo } = Object(news.frame.data)
  if (username) news.storeContact(readPerson({ username, nickname, photo }, Relation.follower))
})

/** The user and `friend` follow each other from now on. */
export const takeMutualFollow = (news: News) =>
  news.storeContact(readPerson(news.frame.friend, Relation.followed | Relation.follower))

/** A user whom this one follows has published something. */
export function takeStory(news: News) {
  if (isWanted(news)) news.showDot(followBadge)
}
