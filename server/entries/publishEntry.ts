import type { Notices } from '../chat/notices.ts'
import { discard } from '../files/discard.ts'
import type { Ground } from '../ground.ts'
import type { Entry } from '../tables/entries.ts'
import { checkPace } from './checkPace.ts'
import { picturesIn } from './picturesIn.ts'
import { foundCircles } from './publishing.ts'
import { sentAgain } from './sentAgain.ts'

type Letter = 'w' | 'p' | 'a' | 't'
/** An entry that is still to get its id and time. */
type Draft<Kind extends Entry['kind']> = Omit<Extract<Entry, { kind: Kind }>, 'id' | 'publishedAt' | 'isDeleted'>

const letters: { [kind in Entry['kind']]?: Letter } = { work: 'w', post: 'p', article: 'a', story: 't' }

/** The content of an entry, to recognize a retry. Ids and times are left out: they differ at each try. */
function contentOf(entry: object): string {
  const { id, publishedAt, isDeleted, madeAt, draftId, ...content } = entry as Record<string, unknown>
  const parts = Object.entries(content).sort(([one], [other]) => one.localeCompare(other))
  return JSON.stringify(parts, (key, value) => (key === 'uploadedAt' ? undefined : value))
}

/**
 * Publishes an entry, and sends its notices. Idempotent: a retry gets the first entry. If the writer has corrected the text before the
 * retry, that entry is changed. `besides` runs in the same transaction.
 */
export function publishEntry<Kind extends 'work' | 'post' | 'article' | 'story'>(
  server: Ground & { notices: Notices },
  draft: Draft<Kind>,
  besides: (entry: Entry) => void = () => {},
): Entry {
  const { store, relations, ids, clock, notices } = server
  const content = contentOf(draft)
  const written = relations.entriesOf(draft.author).filter((entry) => entry.kind === draft.kind && !entry.isDeleted)
  const at = (entry: Entry) => entry.publishedAt
  const isSame = (entry: Entry) => contentOf(entry) === content
  const isOfDraft = (entry: Entry) => 'draftId' in entry && entry.draftId === draft.draftId
  // After a crash the phone still has the draft, and its writer may send it again days later.
  const same = written.find((entry) => isOfDraft(entry) && isSame(entry)) ?? sentAgain(server, written, { at, isSame })
  if (same) return same
  // Only within minutes, another text of the same draft is a correction. Days later it may be a new entry.
  const corrected = sentAgain(server, written, { at, isSame: isOfDraft })
  if (!corrected) checkPace(server, draft.author, 'entries')
  return store.inOneGo(() => {
    const { id = ids.next(letters[draft.kind] as Letter), publishedAt = clock.now() } = corrected ?? {}
    const entry = store.tables.entries.put({ ...draft, id, publishedAt, isDeleted: false } as unknown as Entry)
    foundCircles(server, entry)
    besides(entry)
    if (corrected) discard(server, picturesIn(corrected))
    // An evaluation is hidden until the other side has rated, too.
    else if (!relations.isGone(entry)) notices.published(entry)
    return entry
  })
}
