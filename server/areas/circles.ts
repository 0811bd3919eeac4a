import { Answer } from '../../src/agreed/answers.ts'
import { type Call, Refusal } from '../call.ts'
import { newestFirst } from '../entries/newestFirst.ts'
import type { LocalServer } from '../LocalServer.ts'
import { pageOf } from '../paging.ts'
import { circleRecord } from '../records/circleRecord.ts'
import { entryRecord } from '../records/entryRecord.ts'
import { plainText } from '../search/findByWords.ts'
import { readText } from '../search/readKeywords.ts'
import type { Circle } from '../tables/circles.ts'
import type { Entry } from '../tables/entries.ts'

const hotCircles = 20
const longestSearch = 50

/** Circles: who belongs to them, and what is published there. */
export function circlesArea(server: LocalServer) {
  const { store, relations, clock } = server
  const { circles, memberships } = store.tables

  const recordsFor = (call: Call, list: readonly Circle[]) => {
    const figuresOf = server.circles.figures()
    return list.map((circle) => circleRecord(server, circle, call.account, figuresOf))
  }
  /** Sorts circles, not records: a record looks for a cover that no other circle has, so make only those of the page. */
  const byHeat = (list = circles.all()) => {
    const figuresOf = server.circles.figures()
    return list
      .map((circle) => ({ circle, heat: figuresOf(circle).heat }))
      .sort((one, other) => other.heat - one.heat)
      .map(({ circle }) => circle)
  }

  server.on('GET', '/works/focus_circles/', 'user', (call) => {
    const joined = memberships
      .all()
      .filter(({ username }) => username === call.me.username)
      .sort((one, other) => other.at - one.at)
    const list = joined.flatMap(({ circleId }) => circles.get(circleId) ?? [])
    return recordsFor(call, pageOf(call, list))
  })

  server.on('GET', '/works/unfocus_circles/', 'guest', (call) => {
    const others = circles.all().filter(({ id }) => !memberships.has(`${call.account?.username} ${id}`))
    return recordsFor(call, pageOf(call, byHeat(others)))
  })

  server.on('GET', '/works/hot_circles/', 'guest', (call) =>
    recordsFor(call, pageOf(call, byHeat().slice(0, hotCircles))),
  )

  server.on('GET', '/works/circles_base/', 'guest', (call) => recordsFor(call, pageOf(call, byHeat())))

  /** Idempotent: `focus` tells whether to join or to leave. */
  server.on('POST', '/works/circles_base/', 'user', (call) => {
    const { username } = call.me
    const circle = server.circles.named(call.text('tag'))
    if (!circle) throw new Refusal(Answer.gone, '没有此星球')
    server.lateRequests.refuse(call, `circle ${circle.id}`)
    const key = `${username} ${circle.id}`
    if (call.text('focus') !== '1') memberships.remove(key)
    else if (!memberships.has(key)) memberships.put({ username, circleId: circle.id, at: clock.now() })
  })

  for (const method of ['GET', 'POST'] as const) {
    server.on(method, '/works/one_circle_base/', 'guest', (call) => {
      const wanted = (call.optionalText('circle_name', Number.POSITIVE_INFINITY) ?? '').slice(0, longestSearch)
      // The window 0–10 asks for the one circle of exactly this name.
      if (call.optionalNumber('range_begin') === 0 && call.optionalNumber('range_end') === 10) {
        return recordsFor(call, [server.circles.named(wanted) ?? []].flat())
      }
      const word = readText(call, 'circle_name')
      if (!word) return []
      const similar = circles.all().filter(({ name }) => plainText(name).includes(word))
      const isExact = ({ name }: Circle) => Number(plainText(name) === word)
      const found = byHeat(similar).sort((one, other) => isExact(other) - isExact(one))
      return recordsFor(call, pageOf(call, found))
    })
  }

  server.on('GET', '/works/circles/', 'guest', (call) => {
    const heat = ({ id }: Entry) => relations.likesOf.count(id) + relations.commentsOf.count(id)
    const newest = server.circles
      .entriesIn(call.text('tag'))
      .filter((entry) => !relations.isHidden(entry, call.account))
      .sort(newestFirst)
    const entries = call.optionalText('status') === '0' ? newest.sort((a, b) => heat(b) - heat(a)) : newest
    // `nid` is the entry on screen: the phone shows other works of the circle beside it.
    const shown = call.has('nid')
      ? entries.filter(({ kind, id }) => kind === 'work' && id !== call.optionalText('nid'))
      : entries
    return pageOf(call, shown).map((entry) => entryRecord(server, entry, call.account))
  })
}
