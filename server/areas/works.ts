/*
 * Sends the options of the series editor and shows a single circle or entry by its id. Circles are
 * looked up first, as they have a table of their own; anything else goes through `relations`, then
 * through the check for what is gone, which depends on the caller.
 */
import { Answer } from '../../src/agreed/answers.ts'
import { entryKinds } from '../../src/agreed/entryKinds.ts'
import { Envelope, Refusal } from '../call.ts'
import { seriesSettings, settingsStatus } from '../entries/seriesSettings.ts'
import type { LocalServer } from '../LocalServer.ts'
import { circleRecord } from '../records/circleRecord.ts'
import { entryRecord } from '../records/entryRecord.ts'

/** The options of the series editor, and single entries by id. */
export function worksArea(server: LocalServer) {
  const { store, relations } = server

  server.on('GET', '/works/series_settings/', 'guest', (call) => {
    // A phone that sends no status, or an old one, gets the options along with the status to send
    // next time.
    const isCurrent = call.optionalText('status') === settingsStatus
    return new Envelope({ status: settingsStatus, ...(isCurrent ? {} : { data: seriesSettings }) })
  })

  server.on('GET', '/works/independent_display/', 'guest', (call) => {
    const id = call.text('nid')
    const circle = store.tables.circles.get(id)
    if (circle) return { type: entryKinds.circle, ...circleRecord(server, circle, call.account) }
    const entry = relations.findEntry(id, call.optionalText('nid_type'), call.optionalText('to_username'))
    if (!entry) throw new Refusal(Answer.gone, '内容不存在')
    // A deleted series has an answer of its own, so that phones can tell it from other lost
    // content.
    if (relations.isGone(entry, call.account))
      throw new Refusal(entry.kind === 'series' ? Answer.seriesDeleted : Answer.gone, '内容已删除')
    return entryRecord(server, entry, call.account)
  })
}
