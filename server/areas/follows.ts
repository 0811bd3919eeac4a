/*
 * Switches a follow on or off and lists whom somebody follows and who follows them. Both lists
 * come from one helper, which differs only in the relation it reads and in which end of a follow
 * it shows.
 */
import { Answer } from '../../src/agreed/answers.ts'
import { Refusal } from '../call.ts'
import type { LocalServer } from '../LocalServer.ts'
import { pageOf } from '../paging.ts'
import { followedRecord } from '../records/followedRecord.ts'
import { flag } from '../records/values.ts'
import type { Follow } from '../tables/people.ts'

export function followsArea(server: LocalServer) {
  const { store, clock, notices, relations } = server
  const { follows, accounts } = store.tables

  server.on('POST', '/usr/my_focus/', 'user', (call) => {
    const { me } = call
    const target = call.text('focus_user')
    server.lateRequests.refuse(call, `follow ${target}`)
    // Must equal the key that the table forms from a stored row, as `put` below is given none.
    const key = `${me.username} ${target}`
    const isWanted = call.switched('focus', follows.has(key))
    // Taking back needs no look at the account, so it also works for users who are banned by now.
    if (!isWanted) follows.remove(key)
    else if (!follows.has(key)) {
      const user = accounts.get(target)
      if (!user || user.isBanned) throw new Refusal(Answer.noSuchUser, '没有此用户')
      if (target === me.username) throw new Refusal(Answer.notAllowed, '不能关注自己')
      store.inOneGo(() => {
        follows.put({ follower: me.username, target, at: clock.now() })
        notices.followed(user, me)
      })
    }
    return { do_focus: flag(isWanted) }
  })

  const people = (path: string, of: (username: string) => readonly Follow[], other: (follow: Follow) => string) =>
    server.on('GET', path, 'guest', (call) => {
      const username = call.optionalText('username') ?? call.account?.username ?? ''
      // Newest first, with equal times ordered by username so that pages do not shift. Missing and
      // banned accounts are dropped before paging, so they leave no holes in a page.
      const found = of(username)
        .toSorted((one, another) => another.at - one.at || other(one).localeCompare(other(another)))
        .flatMap((follow) => accounts.get(other(follow)) ?? [])
        .filter((account) => !account.isBanned)
      return pageOf(call, found).map((account) => followedRecord(server, account, call.account))
    })
  people('/usr/my_focus/', relations.followsOf, (follow) => follow.target)
  people('/usr/my_fans/', relations.followersOf, (follow) => follow.follower)
}
