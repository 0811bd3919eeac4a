import { Answer } from '../../src/agreed/answers.ts'
import { type Call, Refusal } from '../call.ts'
import type { Ground } from '../ground.ts'
import type { Entry } from '../tables/entries.ts'
import type { Draft } from '../tables/pictures.ts'

/** The caller's own entry, also a deleted one: a retry after a lost answer has to succeed. */
export function ownEntry<Kind extends Entry['kind']>({ store }: Ground, call: Call, key: string, kind: Kind) {
  const entry = store.tables.entries.get(call.text(key))
  if (entry?.kind !== kind) throw new Refusal(Answer.gone, '内容不存在')
  if (entry.author !== call.me.username) throw new Refusal(Answer.notAllowed, '不是您的内容')
  return entry as Extract<Entry, { kind: Kind }>
}

/** Another's entry that the caller hides or reports. Of a story `nid` is the series, and `story_id` comes besides. */
export function entryInMenu({ relations }: Ground, call: Call): Entry {
  const entry = relations.findEntry(call.optionalText('story_id') || call.text('nid'))
  if (!entry) throw new Refusal(Answer.gone, '内容不存在')
  return entry
}

/** The caller's draft: pictures of an entry that is not published yet. */
export function ownDraft({ store }: Ground, call: Call, key: string, kind: Draft['kind']): Draft {
  const draft = store.tables.drafts.get(call.text(key))
  if (draft?.kind !== kind) throw new Refusal(Answer.gone, '草稿不存在')
  if (draft.owner !== call.me.username) throw new Refusal(Answer.notAllowed, '不是您的草稿')
  return draft
}
