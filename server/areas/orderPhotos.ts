import type { LocalServer } from '../app.ts'
import { type Call, Refusal } from '../call.ts'
import { moveOrder } from '../orders/orderMoves.ts'
import { albumOf, findOrder, findOrderIn, selectionOf } from '../orders/orderParties.ts'
import { afterChoice, beforeChoice, received, showingRefined, showingUnedited } from '../orders/orderStatuses.ts'
import { picturesOf } from '../records/entryRecord.ts'
import { imageRecord } from '../records/imageRecord.ts'

const mostPhotos = 5000

/** What a photographer delivers: unedited photos to choose from, then refined ones and clips. */
export function orderPhotosArea(server: LocalServer) {
  const { store, uploads } = server
  const { albums, selections, entries } = store.tables

  const takeInto = (call: Call, list: 'unedited' | 'refined' | 'clips', statuses: readonly string[]) =>
    uploads.take(call, list === 'clips' ? 'vcr' : 'image', () => {
      const album = albumOf(server, findOrderIn(server, call, 'photographer', statuses).id)
      return {
        held: album[list],
        add: (picture) => void albums.put({ ...album, [list]: [...album[list], picture] }),
      }
    })

  /** The customer sees nothing of a delivery before it is complete. */
  const isHidden = (call: Call) => {
    const { order, party } = findOrder(server, call)
    return party === 'customer' && !showingRefined.includes(order.status)
  }

  server.on('POST', '/orders/one_click_uploading_by_one/', 'user', (call) => takeInto(call, 'unedited', beforeChoice))
  server.on('POST', '/orders/upload_refine/', 'user', (call) => takeInto(call, 'refined', afterChoice))
  server.on('POST', '/orders/one_click_up_vcr/', 'user', (call) => takeInto(call, 'clips', afterChoice))

  /** The photographer repeats his last step, as its answer was lost, and the customer has gone on meanwhile. */
  const isOver = (call: Call, after: readonly string[]) => {
    const { order, party } = findOrder(server, call)
    return party === 'photographer' && after.includes(order.status)
  }

  server.on('POST', '/orders/recommend_refine/', 'user', (call) => {
    if (isOver(call, afterChoice)) return
    const order = findOrderIn(server, call, 'photographer', beforeChoice)
    const album = albumOf(server, order.id)
    if (album.unedited.length === 0) throw new Refusal('4001', '缺少原片')
    const known = new Set(album.unedited.map((picture) => picture.url))
    const added = call.list('refine_list', mostPhotos).filter((address) => known.has(address))
    store.inOneGo(() => {
      const selection = selectionOf(server, order.id)
      const recommended = [...new Set([...selection.recommended, ...added])]
      if (recommended.length > selection.recommended.length) selections.put({ ...selection, recommended })
      if (order.status === '6') moveOrder(server, order.id, '8', 'photographer')
    })
  })

  server.on('POST', '/orders/accomplish_upload_refine_signal/', 'user', (call) => {
    if (isOver(call, received)) return
    const order = findOrderIn(server, call, 'photographer', afterChoice)
    if (albumOf(server, order.id).refined.length === 0) throw new Refusal('4001', '缺少精修片')
    if (order.status === '10') moveOrder(server, order.id, '11', 'photographer')
  })

  server.on('GET', '/orders/customer_choose_refine/', 'user', (call) => {
    const { order, party } = findOrder(server, call)
    if (party === 'customer' && !showingUnedited.includes(order.status)) throw new Refusal('4001', '尚未发片')
    const { unedited } = albumOf(server, order.id)
    const recommended = new Set(selectionOf(server, order.id).recommended)
    const records = (isRecommended: boolean) =>
      unedited.filter((picture) => recommended.has(picture.url) === isRecommended).map(imageRecord)
    return { recommend_refine_infos: records(true), other_negative_infos: records(false) }
  })

  server.on('GET', '/orders/upload_refine/', 'user', (call) =>
    isHidden(call) ? [] : albumOf(server, call.text('order_id')).refined.map(imageRecord),
  )

  server.on('GET', '/orders/one_click_up_vcr/', 'user', (call) => {
    if (isHidden(call)) return []
    const { order } = findOrder(server, call)
    const { clips, refined } = albumOf(server, order.id)
    const series = entries.get(order.seriesId)
    const cover = refined[0] ?? (series && picturesOf(series)[0])
    return clips.map(({ url, width, height }) => ({
      cover_img: cover?.url ?? '',
      vcr_url: url,
      width: String(width),
      height: String(height),
    }))
  })
}
