import { day, dayText, hour } from '../clock.ts'
import type { Entry } from '../tables/entries.ts'
import type { Garden } from './garden.ts'
import { customers, photographers, quietCount } from './people.ts'
import { quietUsername } from './plantPeople.ts'

/** Followers of the photographers, in the order of their user names. */
const fans = [2914, 3680, 2120, 1540, 1180, 960, 610, 540, 1330, 420, 760, 133]
const mostLikes = 1286
/** Likes of the two most popular entries. From a thousand on, cards show the count in another form. */
const greatSuccesses = [1234, 999]
const mostMembers = 620

/** A user without follows and likes, for empty lists. */
const hermit = '100000306'

const mainCustomer = '100000301'
const circlesOfMainCustomer = ['西湖', '日系', '胶片']

/** Likes, follows and members by a skewed draw, so that rankings have a shape. */
export function plantRelations(garden: Garden) {
  const { store, now, chance } = garden
  const { accounts, entries, follows, likes, shares, circles, memberships } = store.tables

  photographers.forEach(({ username }, index) => {
    const since = Math.min(now - (accounts.get(username)?.certifiedAt ?? now), 400 * day)
    for (const follower of crowd(garden, fans[index] ?? 0)) {
      follows.put({ follower, target: username, at: Math.floor(now - chance.next() ** 1.5 * since) })
    }
  })

  const known = [...photographers, ...customers].map((person) => person.username).filter((name) => name !== hermit)
  for (const follower of known) {
    for (const target of known) {
      const isPhotographer = target < '100000300'
      if (follower === target || !chance.is(isPhotographer ? 0.5 : 0.15)) continue
      follows.put({ follower, target, at: now - chance.whole(5, 1400) * hour })
    }
  }

  const works = entries.all().filter((entry) => entry.kind === 'work')
  const unseen = works.at(-1)
  /** Of the last days, so that the feed soon comes to them. */
  const successes: unknown[] = [works.at(-10), works.at(-15)]
  const luckOf = (entry: Entry) =>
    chance.next() * (entry.kind === 'work' ? 0.5 : 1) - (successes.includes(entry) ? 1 : 0)
  const popular = entries.all().map((entry) => ({ entry, luck: luckOf(entry) }))
  popular.sort((a, b) => a.luck - b.luck)
  popular.forEach(({ entry }, rank) => {
    if (entry === unseen) return
    const age = now - entry.publishedAt
    const exactly = greatSuccesses[rank]
    const count = exactly ?? Math.round(mostLikes / (rank + 1) ** 0.7)
    const friends = exactly ? [] : known.filter((username) => username !== entry.author && chance.is(0.2))
    for (const username of [...crowd(garden, count), ...friends]) {
      // Most likes come in the first days.
      const at = Math.floor(entry.publishedAt + chance.next() ** 3 * age)
      likes.put({ username, target: entry.id, at })
      if (chance.is(0.04)) shares.put({ entryId: entry.id, visitor: username, day: dayText(at) })
    }
  })

  circles.all().forEach((circle, rank) => {
    const members = [
      ...crowd(garden, Math.round(mostMembers / (rank + 1) ** 0.6)),
      ...known.filter((username) => username !== mainCustomer && chance.is(0.2)),
      ...(circlesOfMainCustomer.includes(circle.name) ? [mainCustomer] : []),
    ]
    for (const username of members) {
      memberships.put({ username, circleId: circle.id, at: Math.floor(now - chance.next() * 300 * day) })
    }
  })
}

/** User names of `count` different quiet accounts. */
function crowd({ chance }: Garden, count: number): string[] {
  const start = chance.whole(0, quietCount - 1)
  // Steps without a common factor with the count reach every account once.
  const step = chance.pick([7, 11, 13, 17, 19, 23, 29, 31, 37])
  return Array.from({ length: count }, (_, index) => quietUsername((start + index * step) % quietCount))
}
