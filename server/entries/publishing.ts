import { Answer } from '../../src/agreed/answers.ts'
import { isLonger } from '../../src/agreed/characters.ts'
import { longest, most, tagTooLong } from '../../src/agreed/limits.ts'
import { type Call, Refusal } from '../call.ts'
import { circlesOf } from '../circles.ts'
import { day } from '../clock.ts'
import type { Ground } from '../ground.ts'
import { roughPlace } from '../map/roughPlace.ts'
import type { Entry } from '../tables/entries.ts'

const mostTags = 10
/** New circles by one author. Circles cannot be removed. */
const circlesInADay = 50

/** Without their "#". */
export function readTags(call: Call, key = 'tags'): string[] {
  const tags = call.list(key, mostTags).map((tag) => tag.replaceAll('#', '').trim())
  if (tags.some((tag) => isLonger(tag, longest.tag))) throw new Refusal(Answer.unfit, tagTooLong)
  return [...new Set(tags.filter((tag) => tag !== ''))]
}

/** The place that an entry names, if any. */
export const readPlace = (call: Call, keys = { name: 'place_name', at: 'place_lal' }) => ({
  placeName: call.optionalText(keys.name) ?? '',
  placeAt: roughPlace(call.optionalText(keys.at) ?? ''),
})

/** The mentioned users who let themselves be mentioned by the author, each once. */
export function readMentions({ store }: Ground, call: Call): string[] {
  return [...new Set(call.list('at_friend', most.mentions))].filter((username) => {
    const user = store.tables.accounts.get(username)
    if (!user || user.isBanned) return false
    return !user.onlyFollowedMention || store.tables.follows.has(`${username} ${call.me.username}`)
  })
}

/** Each new tag founds the circle of its name, where there is a picture to show in it. */
export function foundCircles({ store, relations, circles, ids, clock }: Ground, entry: Entry) {
  const since = clock.now() - day
  const isNew = (tag: string) => (circles.named(tag)?.foundedAt ?? 0) > since
  const latest = relations.entriesOf(entry.author).filter(({ publishedAt }) => publishedAt > since)
  const founded = new Set(latest.flatMap((one) => ('tags' in one ? one.tags : [])).filter(isNew)).size
  const unknown = circlesOf(entry).filter((tag) => !circles.named(tag))
  for (const name of unknown.slice(0, Math.max(0, circlesInADay - founded))) {
    store.tables.circles.put({ id: ids.next('c'), name, description: '', foundedAt: clock.now() })
  }
}
