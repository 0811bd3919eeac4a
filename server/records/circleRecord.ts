import { day } from '../clock.ts'
import { demoPicture } from '../drawing/demoPicture.ts'
import type { Ground } from '../ground.ts'
import type { Circle } from '../tables/circles.ts'
import type { Account } from '../tables/people.ts'
import { picturesOf } from './entryRecord.ts'
import { imageRecord } from './imageRecord.ts'
import { flag } from './values.ts'

/** What carries the name of a circle as a tag, the oldest first. Phones show nothing without a picture. */
export function entriesIn({ store, relations }: Ground, name: string) {
  return store.tables.entries
    .all()
    .filter((entry) => entry.kind !== 'series')
    .filter((entry) => entry.tags.includes(name))
    .filter((entry) => !relations.isGone(entry) && picturesOf(entry).length > 0)
    .sort((a, b) => a.publishedAt - b.publishedAt)
}

export function circleRecord(server: Ground, circle: Circle, viewer: Account | undefined) {
  const { store, relations, clock } = server
  const entries = entriesIn(server, circle.name)
  const recent = (events: readonly { at: number }[]) => events.filter(({ at }) => clock.now() - at < 30 * day).length
  const heat = entries.reduce(
    (sum, { id }) => sum + recent(relations.likesOf(id)) + recent(relations.commentsOf(id)),
    relations.membersOf.count(circle.id),
  )
  // The first tag says what an entry is about. Else circles with common entries would look the same.
  const face = entries.find(({ tags }) => tags[0] === circle.name) ?? entries[0]
  const cover = (face && picturesOf(face)[0]) ?? demoPicture(`circle-${circle.id}.jpg`, circle.foundedAt)
  return {
    circle_id: circle.id,
    circle_name: circle.name,
    circle_cnt: heat,
    num: String(relations.membersOf.count(circle.id)),
    count: String(entries.length),
    desc: circle.description,
    in_circles: flag(viewer !== undefined && store.tables.memberships.has(`${viewer.username} ${circle.id}`)),
    imgs: [imageRecord(cover)],
  }
}
