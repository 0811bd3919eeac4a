import { Answer } from '../../src/agreed/answers.ts'
import { mostInSection } from '../../src/agreed/limits.ts'
import { type Call, Envelope, Refusal } from '../call.ts'
import { checkPace } from '../entries/checkPace.ts'
import { ownDraft, ownEntry } from '../entries/ownEntry.ts'
import { picturesIn } from '../entries/picturesIn.ts'
import { lastPackageOf, readSeriesEdit, readSeriesForm } from '../entries/readSeriesForm.ts'
import { removeEntry } from '../entries/removeEntry.ts'
import { intoSection, readSection, sectionsWith } from '../entries/seriesSections.ts'
import { discard } from '../files/discard.ts'
import type { LocalServer } from '../LocalServer.ts'
import { picturesOf } from '../records/entryRecord.ts'
import type { Draft } from '../tables/pictures.ts'
import type { Series } from '../tables/series.ts'

/** An edit can remove no more pictures than a series can have. */
const mostRemoved = Object.values(mostInSection).reduce((sum, most) => sum + most)

/**
 * Changes to a series, and copies of one
 *
 * Pictures that an edit adds or removes are noted in a draft for each upload task, until the series is saved with that task. So an
 * aborted edit changes nothing.
 */
export function editSeriesArea(server: LocalServer) {
  const { store, ids, clock, uploads, notices } = server
  const { drafts, entries } = store.tables
  type Kind = 'edit' | 'copy'

  /** The id of the series to edit, or of the copy to fill. Refuses those of other users. */
  const target = (call: Call, kind: Kind): string => {
    if (kind === 'copy') return ownDraft(server, call, 'spu_id', 'copy').id
    return findSeries(call, 'spu_id').id
  }

  const findSeries = (call: Call, key: string): Series => {
    const series = ownEntry(server, call, key, 'series')
    if (series.isDeleted) throw new Refusal(Answer.seriesDeleted, '摄影服务已删除')
    return series
  }

  const changesId = (kind: Kind, seriesId: string, task: string) => `${kind} ${seriesId} ${task}`

  const changesOf = (call: Call, kind: Kind, seriesId: string): Draft =>
    drafts.get(changesId(kind, seriesId, call.uploadTask)) ?? {
      id: changesId(kind, seriesId, call.uploadTask),
      kind,
      owner: call.me.username,
      changedAt: clock.now(),
      pictures: [],
    }

  const save = (changes: Draft) => void drafts.put({ ...changes, changedAt: clock.now() })

  for (const kind of ['edit', 'copy'] as const) {
    const path = `/works/${kind}_series_img/`

    server.on('POST', path, 'photographer', (call) =>
      uploads.take(call, 'image', () => intoSection(call, changesOf(call, kind, target(call, kind)), save)),
    )

    server.on('DELETE', path, 'photographer', (call) => {
      readSection(call)
      const id = target(call, kind)
      server.lateRequests.refuse(call, `series ${id}`)
      const changes = changesOf(call, kind, id)
      const removed = new Set([...(changes.removed ?? []), ...call.list('img_url_list', mostRemoved)])
      if (removed.size > mostRemoved) throw new Refusal(Answer.unfit, `最多 ${mostRemoved} 张`)
      save({ ...changes, removed: [...removed] })
    })
  }

  /**
   * The editor's menu opens. Drops unsaved changes that were sent without an upload task. What still arrives of an earlier edit is refused:
   * the photographer has given it up.
   */
  server.on('GET', '/works/edit_series_img/', 'photographer', (call) => {
    const series = findSeries(call, 'spu_id')
    server.lateRequests.refuse(call, `series ${series.id}`)
    const id = changesId('edit', series.id, '')
    const changes = drafts.get(id)
    if (!changes) return
    store.inOneGo(() => {
      drafts.remove(id)
      discard(server, changes.pictures)
    })
  })

  server.on('PUT', '/works/up_series/', 'photographer', (call) => {
    const series = findSeries(call, 'spu_id')
    server.lateRequests.refuse(call, `series ${series.id}`)
    const changes = changesOf(call, 'edit', series.id)
    const form = readSeriesEdit(call, series, clock.now())
    store.inOneGo(() => {
      const lastPackage = lastPackageOf({ ...series, form })
      entries.put({ ...series, form, lastPackage, sections: sectionsWith(series.sections, [changes]) })
      drafts.remove(changes.id)
      discard(server, picturesIn(series))
    })
  })

  server.on('GET', '/works/up_copy_series/', 'photographer', (call) => {
    const owner = call.me.username
    const copy = drafts.put({ id: ids.next('s'), kind: 'copy', owner, changedAt: clock.now(), pictures: [] })
    return new Envelope({ spu_id: copy.id })
  })

  server.on('POST', '/works/up_copy_series/', 'photographer', (call) => {
    const id = target(call, 'copy')
    server.lateRequests.refuse(call, `series ${id}`)
    // A retry after a lost answer. The form may have changed since, so the copy is saved again.
    const saved = entries.has(id) ? findSeries(call, 'spu_id') : undefined
    // Not `findSeries`: the source may have been deleted since.
    const source = ownEntry(server, call, 'old_spu_id', 'series')
    if (!saved) checkPace(server, call.me.username, 'entries')
    const changes = changesOf(call, 'copy', id)
    const form = readSeriesForm(call, saved, clock.now(), source)
    const sections = sectionsWith((saved ?? source).sections, [changes])
    store.inOneGo(() => {
      const first = { id, kind: 'series', author: source.author, publishedAt: clock.now(), isDeleted: false } as const
      const lastPackage = lastPackageOf({ ...saved, form })
      const copy = entries.put({ ...first, isOnSale: true, ...saved, form, lastPackage, sections })
      if (!saved) notices.published(copy)
      drafts.remove(changes.id)
    })
  })

  server.on('DELETE', '/works/up_series/', 'photographer', (call) => {
    const series = ownEntry(server, call, 'spu_id', 'series')
    server.lateRequests.refuse(call, `series ${series.id}`)
    removeEntry(server, series)
  })

  server.on('POST', '/usr/series_show/', 'photographer', (call) => {
    const series = findSeries(call, 'spu_id')
    server.lateRequests.refuse(call, `sale ${series.id}`)
    // "0" is on sale.
    const isOnSale = !call.switched('is_online', !series.isOnSale)
    if (isOnSale && picturesOf(series).length === 0) throw new Refusal(Answer.unfitPicture, '请先添加图片')
    entries.put({ ...series, isOnSale })
  })
}
