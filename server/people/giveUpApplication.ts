import { ApplicationStatus } from '../../src/agreed/ApplicationStatus.ts'
import { discard } from '../files/discard.ts'
import type { Ground } from '../ground.ts'
import type { Draft } from '../tables/pictures.ts'

/** The draft that collects the photos of an application. */
export const applicationDraftId = (username: string) => `application ${username}`

/**
 * Deletes the photos of an application that its user gives up: they show an identity card. The draft stays, empty and without a session, so
 * that a photo of this upload that is still arriving is refused. An application that was complete, though the phone did not hear so, is
 * withdrawn, unless the staff have decided.
 */
export function giveUpApplication(server: Ground, { owner, task }: Pick<Draft, 'owner' | 'task'>) {
  const { store, clock } = server
  const { drafts, applications } = store.tables
  const id = applicationDraftId(owner)
  const draft = drafts.get(id)
  // A newer one has begun.
  if (draft && draft.task !== task) return
  const sent = applications.get(owner)
  const isSent = sent?.status === ApplicationStatus.waiting && sent.task === task
  store.inOneGo(() => {
    if (isSent) applications.remove(owner)
    drafts.put({ id, kind: 'application', owner, ...(task && { task }), changedAt: clock.now(), pictures: [] })
    discard(server, [...(draft?.pictures ?? []), ...(isSent ? sent.pictures : [])])
  })
}
