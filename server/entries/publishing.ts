import type { LocalServer } from '../app.ts'
import type { Call } from '../call.ts'

const isTag = (tag: string) => tag.length >= 1 && tag.length <= 20

/** Up to ten tags, without their "#". */
export function readTags(call: Call): string[] {
  const tags = call.list('tags').map((tag) => tag.replaceAll('#', '').trim())
  return [...new Set(tags.filter(isTag))].slice(0, 10)
}

/** The mentioned users who let themselves be mentioned by the author. */
export function readMentions({ store }: LocalServer, call: Call): string[] {
  return call.list('at_friend').filter((username) => {
    const user = store.tables.accounts.get(username)
    if (!user || user.isBanned) return false
    return !user.onlyFollowedMention || store.tables.follows.has(`${username} ${call.me.username}`)
  })
}

/** Each new tag founds the circle of its name. */
export function foundCircles({ store, ids, clock }: LocalServer, tags: readonly string[]) {
  const known = new Set(store.tables.circles.all().map((circle) => circle.name))
  for (const name of tags.filter((tag) => !known.has(tag))) {
    store.tables.circles.put({ id: ids.next('c'), name, description: '', foundedAt: clock.now() })
  }
}
