import type { Ground } from '../ground.ts'
import type { Account } from '../tables/people.ts'
import { average, flag } from './values.ts'

/** Privacy switches: the names that phones use, and those of the fields here. */
export const privacySwitches = {
  allow_fans_comment_me: 'onlyFansComment',
  allow_my_focus_at_me: 'onlyFollowedMention',
  dont_recommend_to_addr_book: 'hiddenFromAddressBook',
} as const

/** A user as `viewer` may see them. Private fields go to the user alone. */
export function userRecord(server: Ground, account: Account, viewer: Account | undefined) {
  const { relations } = server
  const score = photographerScore(server, account.username)
  const record = {
    username: account.username,
    nickname: account.nickname,
    photo_url: account.photo,
    photo: account.photo,
    location: account.location,
    focus_cnt: String(relations.followsOf.count(account.username)),
    fans_cnt: String(relations.followersOf.count(account.username)),
    liked_cnt: String(likedCount(server, account.username)),
    ...(score === undefined ? {} : { score }),
    is_show_camerist: flag(account.isPhotographer),
    do_focus: flag(isFollowing(server, viewer, account.username)),
  }
  return viewer?.username === account.username ? { ...record, ...privateFields(account) } : record
}

export function isFollowing({ store }: Ground, viewer: Account | undefined, username: string): boolean {
  return viewer !== undefined && store.tables.follows.has(`${viewer.username} ${username}`)
}

/** Average of the stars that customers gave a photographer, also for series that are deleted by now. */
export function photographerScore({ relations }: Ground, username: string): number | undefined {
  const stars = relations
    .entriesOf(username)
    .flatMap((entry) => (entry.kind === 'series' ? relations.starsOf(entry.id) : []))
  return average(stars.map(({ photographer }) => photographer))
}

/** Likes of all entries and comments of a user. */
export function likedCount({ relations }: Ground, username: string): number {
  const entries = relations.entriesOf(username).filter((entry) => !entry.isDeleted)
  const targets = [...entries.map((entry) => entry.id), ...relations.commentsBy(username).map(({ id }) => String(id))]
  return targets.reduce((sum, target) => sum + relations.likesOf.count(target), 0)
}

function privateFields(account: Account) {
  const [year, month, day] = account.birth.split('-')
  return {
    hpd: flag(account.password !== ''),
    phone: account.mobile,
    mobile: account.mobile,
    real_name: account.realName,
    email: account.email,
    birth: day ? `${year}年${month}月${day}日` : '',
    gender: account.gender,
    wechat: account.wechat,
    ...Object.fromEntries(Object.entries(privacySwitches).map(([key, name]) => [key, flag(account[name])])),
  }
}
