import type { LocalServer } from '../app.ts'
import { type Call, Envelope, Refusal } from '../call.ts'
import { ownDraft } from '../entries/ownEntry.ts'
import { imageRecord } from '../records/imageRecord.ts'
import type { Account } from '../tables/people.ts'
import type { Draft } from '../tables/pictures.ts'
import type { SeriesSection } from '../tables/series.ts'

/** The most pictures of each section. */
const sections: Record<SeriesSection, number> = { desc: 6, stylistic: 6, view: 6, intro: 6, cover: 5 }

/** The pictures of a new series, sent while it is being written. A photographer has one open draft. */
export function seriesDraftsArea(server: LocalServer) {
  const { store, ids, clock, uploads, relations } = server
  const { drafts } = store.tables

  const openDraft = ({ username }: Account) => relations.draftsOf(username).find((draft) => draft.kind === 'series')

  const beginDraft = ({ username }: Account): Draft =>
    drafts.put({ id: ids.next('s'), kind: 'series', owner: username, changedAt: clock.now(), pictures: [] })

  const readSection = (call: Call): SeriesSection => {
    const section = call.text('key_name')
    if (!Object.hasOwn(sections, section)) throw new Refusal('4004', 'key_name 未知')
    return section as SeriesSection
  }

  const save = (draft: Draft) => void drafts.put({ ...draft, changedAt: clock.now() })

  server.on('GET', '/works/up_series/', 'photographer', async (call) => {
    const older = openDraft(call.me)
    if (older) drafts.remove(older.id)
    const draft = beginDraft(call.me)
    for (const picture of older?.pictures ?? []) await uploads.remove(picture)
    return new Envelope({ spu_id: draft.id })
  })

  server.on('GET', '/works/drafts_series_img/', 'photographer', (call) => {
    const draft = openDraft(call.me) ?? beginDraft(call.me)
    const lists = Object.keys(sections).map((section) => [
      `ser_${section}_img`,
      draft.pictures.filter((picture) => picture.section === section).map(imageRecord),
    ])
    return new Envelope({ spu_id: draft.id, data: Object.fromEntries(lists) })
  })

  server.on('POST', '/works/drafts_series_img/', 'photographer', (call) =>
    uploads.take(call, 'image', () => {
      const section = readSection(call)
      const draft = ownDraft(server, call, 'spu_id', 'series')
      const held = draft.pictures.filter((picture) => picture.section === section)
      return {
        held,
        add(picture) {
          if (held.length >= sections[section]) throw new Refusal('4001', `最多 ${sections[section]} 张`)
          save({ ...draft, pictures: [...draft.pictures, { ...picture, section }] })
        },
      }
    }),
  )

  server.on('DELETE', '/works/drafts_series_img/', 'photographer', async (call) => {
    const draft = ownDraft(server, call, 'spu_id', 'series')
    const section = readSection(call)
    const address = call.text('img_url')
    const removed = draft.pictures.find((picture) => picture.url === address && picture.section === section)
    if (!removed) return
    save({ ...draft, pictures: draft.pictures.filter((picture) => picture !== removed) })
    await uploads.remove(removed)
  })
}
