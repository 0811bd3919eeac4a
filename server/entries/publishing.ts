import { Answer } from '../../src/agreed/answers.ts'
import { isLonger } from '../../src/agreed/characters.ts'
import { longest, most, tagTooLong } from '../../src/agreed/limits.ts'
import { type Call, Refusal } from '../call.ts'
import type { Ground } from '../ground.ts'
import { roughPlace } from '../map/roughPlace.ts'

const mostTags = 10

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

/** Each new tag founds the circle of its name. */
export function foundCircles({ store, ids, clock }: Ground, tags: readonly string[]) {
  const known = new Set(store.tables.circles.all().map((circle) => circle.name))
  for (const name of tags.filter((tag) => !known.has(tag))) {
    store.tables.circles.put({ id: ids.next('c'), name, description: '', foundedAt: clock.now() })
  }
}
