import { discard } from '../files/discard.ts'
import type { Ground } from '../ground.ts'
import type { Draft } from '../tables/pictures.ts'

/** The draft that collects the photos of an application. */
export const applicationDraftId = (username: string) => `application ${username}`

/**
 * Deletes the photos of an application that was not sent to its end: they show an identity card. The draft stays, empty and without a
 * session, so that a photo of this upload that is still arriving is refused.
 */
export function giveUpApplication(server: Ground, { owner, task }: Pick<Draft, 'owner' | 'task'>) {
  const { store, clock } = server
  const { drafts } = store.tables
  const id = applicationDraftId(owner)
  const draft = drafts.get(id)
  // A newer one has begun.
  if (draft && draft.task !== task) return
  store.inOneGo(() => {
    drafts.put({ id, kind: 'application', owner, ...(task && { task }), changedAt: clock.now(), pictures: [] })
    discard(server, draft?.pictures ?? [])
  })
}
