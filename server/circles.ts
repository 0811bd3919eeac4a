import { OrderStatus } from '../src/agreed/OrderStatus.ts'
import { type Clock, dayText, lastDays } from './clock.ts'
import type { Relations } from './relations.ts'
import type { Store } from './store/store.ts'
import type { Circle } from './tables/circles.ts'
import type { Entry } from './tables/entries.ts'

/** The circles that show an entry. Phones show nothing without a picture. */
export const circlesOf = (entry: Entry | undefined): readonly string[] =>
  !entry || entry.kind === 'series' || entry.isDeleted || entry.pictures.length === 0 ? [] : entry.tags

/**
 * What goes on in circles, by their names. A list of them is sorted by heat, so each request asks for all: nothing here may look
 * through the entries.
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
   * Tells of any circle how many entries and members it has, and its heat: they, and the likes and comments of the last 30 days. What all
   * circles have in common is looked up once: make one for a whole list.
   */
  figures(): (circle: Circle) => { entries: number; members: number; heat: number } {
    const days = lastDays(this.clock.now(), 30)
    const hidden = this.hidden().flatMap(circlesOf)
    return ({ id, name }) => {
      const members = this.relations.membersOf.count(id)
      const published = this.entries.count(name)
      // Many were founded, and nothing has come of them.
      if (published === 0) return { entries: 0, members, heat: members }
      const entries = published - hidden.filter((other) => other === name).length
      const reactions = days
        .map((date) => `${name} ${date}`)
        .reduce((sum, place) => sum + this.likes.count(place) + this.comments.count(place), 0)
      return { entries, members, heat: members + reactions }
    }
  }

  /**
   * The first tag says what an entry is about. Else circles with common entries would look the same. Where none is about a circle,
   * it passes over those that are the faces of others.
   */
  faceOf(name: string): Entry | undefined {
    const isShown = (entry: Entry) => !this.relations.isGone(entry)
    const isAbout = (entry: Entry) => circlesOf(entry)[0] === name && isShown(entry)
    const isFree = (entry: Entry) => isShown(entry) && this.faceOf(circlesOf(entry)[0] ?? '') !== entry
    const { first } = this.entries
    return first(name, isAbout) ?? first(name, isFree) ?? first(name, isShown)
  }

  /** Published, and yet not shown: all of the banned, what customers forbid, and evaluations that are still sealed. They are few. */
  private hidden(): Entry[] {
    const entries = [
      ...this.relations.banned().flatMap(({ username }) => this.relations.entriesOf(username)),
      ...this.halfRated('open').flatMap(({ id }) => this.relations.storyOf(id)),
      ...this.relations.forbiddenPieces(),
    ]
    return [...new Set(entries)].filter((entry) => this.relations.isGone(entry))
  }
}
