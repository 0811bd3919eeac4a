import { OrderStatus } from '../src/agreed/OrderStatus.ts'
import { type Clock, dayText, lastDays } from './clock.ts'
import type { Relations } from './relations.ts'
import type { Store } from './store/store.ts'
import type { Circle } from './tables/circles.ts'
import type { Entry } from './tables/entries.ts'

/** The circles that show an entry. One without a picture is in none: phones would not show it. Articles always have a cover. */
export function circlesOf(entry: Entry | undefined): readonly string[] {
  if (!entry || entry.kind === 'series' || entry.isDeleted) return []
  return entry.kind === 'article' || entry.pictures.length > 0 ? entry.tags : []
}

/**
 * Entries and figures of circles, by the circle's name. Lists of circles are sorted by heat, so each request needs the heat of all: use
 * indexes here, never loop over all entries.
 */
export class Circles {
  private readonly byName
  private readonly entries
  /** By circle and day: `西湖 2026-05-02`. */
  private readonly likes
  private readonly comments
  private readonly halfRated

  constructor(
    { tables }: Store,
    private readonly relations: Relations,
    private readonly clock: Clock,
  ) {
    const placesOf = (entryId: string, at: number) =>
      circlesOf(tables.entries.get(entryId)).map((name) => `${name} ${dayText(at)}`)
    this.byName = tables.circles.indexBy(({ name }) => name)
    this.entries = tables.entries.indexBy(circlesOf)
    this.likes = tables.likes.indexBy(({ target, at }) => placesOf(target, at))
    this.comments = tables.comments.indexBy(({ entryId, at }) => placesOf(entryId, at))
    this.halfRated = tables.orders.indexBy(({ status }) =>
      status === OrderStatus.ratedByCustomer ? 'open' : undefined,
    )
  }

  named = (name: string): Circle | undefined => this.byName(name)[0]

  entriesIn = (name: string): Entry[] => this.entries(name).filter((entry) => !this.relations.isGone(entry))

  /**
   * Returns a function that counts a circle's entries and members, and its heat: the members, and the likes and comments of the last 30
   * days. Call `figures` once for a whole list: it looks up first what all circles have in common.
   */
  figures(): (circle: Circle) => { entries: number; members: number; heat: number } {
    const days = lastDays(this.clock.now(), 30)
    const hidden = this.hidden().flatMap(circlesOf)
    return ({ id, name }) => {
      const members = this.relations.membersOf.count(id)
      const published = this.entries.count(name)
      // Many circles never got an entry: skip the counting.
      if (published === 0) return { entries: 0, members, heat: members }
      const entries = published - hidden.filter((other) => other === name).length
      const reactions = days
        .map((date) => `${name} ${date}`)
        .reduce((sum, place) => sum + this.likes.count(place) + this.comments.count(place), 0)
      return { entries, members, heat: members + reactions }
    }
  }

  /**
   * The entry that gives the circle its cover. An entry is about its first tag, so one that is about this circle comes first: circles that
   * share entries would else look the same. Then one that is not the cover of the circle it is about, then any.
   */
  faceOf(name: string): Entry | undefined {
    const isShown = (entry: Entry) => !this.relations.isGone(entry)
    const isAbout = (entry: Entry) => circlesOf(entry)[0] === name && isShown(entry)
    const isFree = (entry: Entry) => isShown(entry) && this.faceOf(circlesOf(entry)[0] ?? '') !== entry
    const { first } = this.entries
    return first(name, isAbout) ?? first(name, isFree) ?? first(name, isShown)
  }

  /** The entries that came last, the newest first. */
  latestIn(name: string, most: number): Entry[] {
    const latest: Entry[] = []
    for (const entry of this.entries(name).toReversed()) {
      if (latest.length === most) break
      if (!this.relations.isGone(entry)) latest.push(entry)
    }
    return latest
  }

  /**
   * Published entries that are not shown: those of banned users, photos that customers forbid to show, and sealed evaluations. There are
   * few.
   */
  private hidden(): Entry[] {
    const entries = [
      ...this.relations.banned().flatMap(({ username }) => this.relations.entriesOf(username)),
      ...this.halfRated('open').flatMap(({ id }) => this.relations.storyOf(id)),
      ...this.relations.forbiddenPieces(),
    ]
    return [...new Set(entries)].filter((entry) => this.relations.isGone(entry))
  }
}
