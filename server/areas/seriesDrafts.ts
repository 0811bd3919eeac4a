import { Answer } from '../../src/agreed/answers.ts'
import { sectionNames } from '../../src/agreed/seriesParts.ts'
import { Envelope, Refusal } from '../call.ts'
import { checkPace } from '../entries/checkPace.ts'
import { ownDraft } from '../entries/ownEntry.ts'
import { picturesIn } from '../entries/picturesIn.ts'
import { lastPackageOf, readSeriesForm } from '../entries/readSeriesForm.ts'
import { intoSection, noPictures, readSection, sectionsWith } from '../entries/seriesSections.ts'
import { discard } from '../files/discard.ts'
import type { LocalServer } from '../LocalServer.ts'
import { imageRecord } from '../records/imageRecord.ts'
import type { Account } from '../tables/people.ts'
import type { Draft } from '../tables/pictures.ts'

/**
 * A new series: its pictures come while it is being written, the rest when it is published. The phone names its draft by the id, for
 * another phone may have begun one too.
 */
export function seriesDraftsArea(server: LocalServer) {
  const { store, ids, clock, uploads, relations, notices } = server
  const { drafts, entries } = store.tables

  const begin = ({ username }: Account): Draft =>
    drafts.put({ id: ids.next('s'), kind: 'series', owner: username, changedAt: clock.now(), pictures: [] })

  const save = (draft: Draft) => void drafts.put({ ...draft, changedAt: clock.now() })

  const findOwn = (id: string, { username }: Account) => {
    const draft = drafts.get(id)
    return draft?.kind === 'series' && draft.owner === username ? draft : undefined
  }

  server.on('POST', '/works/up_series/', 'photographer', (call) => {
    const draft = ownDraft(server, call, 'spu_id', 'series')
    server.lateRequests.refuse(call, `series ${draft.id}`)
    const published = entries.get(draft.id)
    if (published?.isDeleted) throw new Refusal(Answer.seriesDeleted, '摄影服务已删除')
    const before = published?.kind === 'series' ? published : undefined
    if (!before) checkPace(server, draft.owner, 'entries')
    const form = readSeriesForm(call, before, clock.now())
    store.inOneGo(() => {
      const series = entries.put({
        id: draft.id,
        kind: 'series',
        author: draft.owner,
        publishedAt: before?.publishedAt ?? clock.now(),
        isDeleted: false,
        isOnSale: before?.isOnSale ?? true,
        form,
        lastPackage: lastPackageOf({ ...before, form }),
        sections: sectionsWith(noPictures(), [draft]),
      })
      if (before) discard(server, picturesIn(before))
      // A retry after a lost answer sends no second notice.
      if (!before) notices.published(series)
    })
  })

  server.on('GET', '/works/up_series/', 'photographer', (call) => {
    const older = findOwn(call.optionalText('spu_id') ?? '', call.me)
    return store.inOneGo(() => {
      if (older) {
        drafts.remove(older.id)
        discard(server, older.pictures)
      }
      return new Envelope({ spu_id: begin(call.me).id })
    })
  })

  server.on('GET', '/works/drafts_series_img/', 'photographer', (call) => {
    const unpublished = relations
      .draftsOf(call.me.username)
      .filter(({ id, kind }) => kind === 'series' && !entries.has(id))
    const asked = call.optionalText('spu_id')
    const draft = (asked ? findOwn(asked, call.me) : unpublished.at(-1)) ?? begin(call.me)
    const lists = sectionNames.map((section) => [
      `ser_${section}_img`,
      draft.pictures.filter((picture) => picture.section === section).map(imageRecord),
    ])
    return new Envelope({ spu_id: draft.id, data: Object.fromEntries(lists) })
  })

  server.on('POST', '/works/drafts_series_img/', 'photographer', (call) =>
    uploads.take(call, 'image', () => intoSection(call, ownDraft(server, call, 'spu_id', 'series'), save)),
  )

  server.on('DELETE', '/works/drafts_series_img/', 'photographer', (call) => {
    const draft = ownDraft(server, call, 'spu_id', 'series')
    const section = readSection(call)
    const address = call.text('img_url')
    const removed = draft.pictures.find((picture) => picture.url === address && picture.section === section)
    if (!removed) return
    store.inOneGo(() => {
      save({ ...draft, pictures: draft.pictures.filter((picture) => picture !== removed) })
      discard(server, [removed])
    })
  })
}
