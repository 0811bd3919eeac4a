/*
 * Takes a work from draft to published entry. The phone gets an id with an empty draft behind it,
 * each upload adds a picture to that draft, and the last request turns it into an entry under the
 * same id. Drafts and loose pictures that rest too long are cleared by a job that runs every
 * minute.
 */
import { Answer } from '../../src/agreed/answers.ts'
import { longest, most } from '../../src/agreed/limits.ts'
import { Refusal } from '../call.ts'
import { timeOf } from '../clock.ts'
import { checkPace } from '../entries/checkPace.ts'
import { takeLoosePicture } from '../entries/findPictures.ts'
import { ownDraft } from '../entries/ownEntry.ts'
import { foundCircles, readMentions, readPlace, readTags } from '../entries/publishing.ts'
import { discard } from '../files/discard.ts'
import { longestRest } from '../files/uploads.ts'
import type { LocalServer } from '../LocalServer.ts'

/** Publishing a work: the phone asks for an id, sends the pictures one by one, then the rest. */
export function publishWorksArea(server: LocalServer) {
  const { store, ids, clock, uploads, notices } = server
  const { drafts, entries, looseUploads } = store.tables

  server.errands.everyMinute(() => {
    const isOld = (time: number) => clock.now() - time > longestRest
    // Drafts of series are left alone here, however old.
    const oldDrafts = drafts.all().filter((one) => one.kind !== 'series' && isOld(one.changedAt))
    const unnamed = looseUploads.all().filter((one) => !one.isNamed && isOld(one.uploadedAt))
    // The pictures come from the lists gathered above, since the rows that named them are gone by
    // the time `discard` runs.
    store.inOneGo(() => {
      for (const { id } of oldDrafts) drafts.remove(id)
      for (const { url } of unnamed) looseUploads.remove(url)
      discard(server, [...oldDrafts.flatMap(({ pictures }) => pictures), ...unnamed])
    })
  })

  server.on('GET', '/works/get_worksid/', 'photographer', (call) => {
    const id = ids.next('w')
    drafts.put({ id, kind: 'work', owner: call.me.username, changedAt: clock.now(), pictures: [] })
    return id
  })

  server.on('POST', '/works/works_imgs/', 'photographer', (call) =>
    uploads.take(call, 'image', () => {
      // Read inside the callback, so the draft is as fresh as the moment when `take` asks for it.
      const draft = ownDraft(server, call, 'works_id', 'work')
      return {
        held: draft.pictures,
        // Each picture also renews `changedAt`, which puts off the clearing of the draft.
        add(picture) {
          if (draft.pictures.length >= most.pictures) throw new Refusal(Answer.notAllowed, `最多 ${most.pictures} 张`)
          drafts.put({ ...draft, changedAt: clock.now(), pictures: [...draft.pictures, picture] })
        },
      }
    }),
  )

  server.on('POST', '/works/up_works/', 'photographer', (call) => {
    const published = entries.get(call.text('works_id'))
    // A retry after a lost answer: the draft is gone by then, but the entry with its id exists, so
    // the request simply succeeds.
    if (published?.author === call.me.username) return
    const draft = ownDraft(server, call, 'works_id', 'work')
    if (draft.pictures.length === 0) throw new Refusal(Answer.unfitPicture, '缺少图片')
    checkPace(server, draft.owner, 'entries')
    const series = entries.get(call.optionalText('relate_id') ?? '')
    // An unknown id, another kind of entry or somebody else's series is passed over without a
    // refusal, and the work is published without a series.
    const isOwn = series?.kind === 'series' && series.author === call.me.username
    // The id moves from the drafts to the entries in one go, together with its circles and
    // notices.
    store.inOneGo(() => {
      const work = entries.put({
        id: draft.id,
        kind: 'work',
        author: draft.owner,
        publishedAt: clock.now(),
        isDeleted: false,
        title: call.optionalText('title', longest.title) ?? '',
        text: call.optionalText('text', longest.text) ?? '',
        tags: readTags(call),
        mentions: readMentions(server, call),
        ...readPlace(call),
        pictures: draft.pictures,
        madeAt: timeOf(call.optionalText('make_tm') ?? '') ?? clock.now(),
        ...(isOwn ? { seriesId: series.id } : {}),
      })
      drafts.remove(draft.id)
      foundCircles(server, work)
      notices.published(work)
    })
  })

  /** Pictures within a text: the article names them when it is published. */
  server.on('POST', '/works/article_img/', 'user', (call) => takeLoosePicture(server, call))
}
