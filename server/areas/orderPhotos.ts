/*
 * Takes in, lists and deletes the photos and clips of an order. A photo is stored as soon as it
 * arrives, marked with the task of its upload; a later request closes the upload by adding that
 * task to the order's completeUploads and moves the order to its next status. The errand at the
 * end deletes photos whose task was never added. Thus the task ties together takeInto, closeUpload
 * and the errand, and a change to one of them affects the others. What the customer may see
 * depends on the order's status.
 */
import { Answer } from '../../src/agreed/answers.ts'
import { most } from '../../src/agreed/limits.ts'
import { OrderStatus, received } from '../../src/agreed/OrderStatus.ts'
import { longBody } from '../bodies.ts'
import { type Call, Refusal } from '../call.ts'
import { minute } from '../clock.ts'
import { discard } from '../files/discard.ts'
import { longestRest } from '../files/uploads.ts'
import type { LocalServer } from '../LocalServer.ts'
import { announceOrder } from '../orders/orderCards.ts'
import { moveOrder } from '../orders/orderMoves.ts'
import { findOrder, findOrderIn, findOwnOrder } from '../orders/orderParties.ts'
import { arrivedPhotos, photosOf, picturesOfOrder } from '../orders/orderPhotos.ts'
import { showingRefined, showingUnedited, takingRefined, takingUnedited } from '../orders/orderStatuses.ts'
import { orderImageRecord } from '../records/imageRecord.ts'
import type { Order, OrderPhotoKind } from '../tables/orders.ts'

/** Debounce: photos deleted within this time of each other cause one card to the customer. */
const trimmingTime = 10 * minute

/** What a photographer delivers: unedited photos to choose from, then refined ones and clips. */
export function orderPhotosArea(server: LocalServer) {
  const { store, uploads, clock } = server
  const { bookings, orders, orderPhotos, recommendations } = store.tables

  /** The order that a photographer adds photos to. */
  const findOpen = (call: Call, statuses: readonly string[]): Order => {
    // The order is first found whatever its status, so that a photographer whose delivery was
    // already received gets this explanation. The check against the wanted statuses follows.
    const { status } = findOwnOrder(server, call, 'photographer')
    if (received.includes(status)) throw new Refusal(Answer.notAllowed, '客户已确认收片，无法再添加')
    return findOrderIn(server, call, 'photographer', statuses)
  }

  // The order is looked up inside the callback, so its status and its complete uploads are those
  // of the moment when the callback runs.
  const takeInto = (call: Call, kind: OrderPhotoKind, statuses: readonly string[]) =>
    uploads.take(call, kind === 'clip' ? 'vcr' : 'image', () => {
      const order = findOpen(call, statuses)
      const { completeUploads = [] } = order
      const arrived = arrivedPhotos(server, order.id, kind)
      const { uploadTask: task } = call
      return {
        isOrdered: true,
        held: arrived.map(({ picture }) => picture),
        add: (picture) => void orderPhotos.put({ orderId: order.id, kind, picture, task }),
        // A photo that an abandoned upload has left belongs to this one from now on.
        again({ url }) {
          // Without the new task, closing the present upload would not cover this photo, and the
          // errand would delete it later. A photo of a completed upload keeps its task, since that
          // one already protects it.
          const photo = orderPhotos.get(url)
          if (photo?.task !== undefined && !completeUploads.includes(photo.task)) orderPhotos.put({ ...photo, task })
        },
      }
    })

  server.on('POST', '/orders/one_click_uploading_by_one/', 'user', (call) => takeInto(call, 'unedited', takingUnedited))
  server.on('POST', '/orders/upload_refine/', 'user', (call) => takeInto(call, 'refined', takingRefined))
  server.on('POST', '/orders/one_click_up_vcr/', 'user', (call) => takeInto(call, 'clip', takingRefined))

  /** Marks an upload as complete. Undefined for a retry after a lost answer. */
  const closeUpload = (call: Call, statuses: readonly string[]): Order | undefined => {
    // A retry is recognised before findOpen runs, because the first request may have moved the
    // order to a status that findOpen refuses.
    const { order, party } = findOrder(server, call)
    const { uploadTask } = call
    const { completeUploads = [] } = order
    if (party === 'photographer' && uploadTask && completeUploads.includes(uploadTask)) return undefined
    const open = findOpen(call, statuses)
    // Nothing is stored here. The result is a copy with the longer list, and the callers hand its
    // completeUploads to moveOrder, so the upload counts as complete only if their own checks
    // pass.
    return completeUploads.includes(uploadTask) ? open : { ...open, completeUploads: [...completeUploads, uploadTask] }
  }

  const closeUnedited = (call: Call) => {
    const order = closeUpload(call, takingUnedited)
    if (!order) return
    const photos = photosOf(server, order, 'unedited')
    if (photos.length === 0) throw new Refusal(Answer.notAllowed, '缺少原片')
    const known = new Set(photos.map(({ picture }) => picture.url))
    const before = recommendations.get(order.id)?.urls ?? []
    // Earlier recommendations stay in front and new ones are added behind, each once. With a and b
    // stored, a request for b, c and an unknown x gives a, b, c. Nothing can be withdrawn this
    // way.
    const urls = [
      ...new Set([...before, ...call.list('refine_list', most.orderPhotos).filter((url) => known.has(url))]),
    ]
    // The lists are compared by identity, not by content: closeUpload builds a new array when it
    // adds a task, and that alone makes them differ.
    const isNews = urls.length > before.length || order.completeUploads !== orders.get(order.id)?.completeUploads
    // Moving an order to the status it already has would send the customer another card, so a
    // request that brings nothing new ends here.
    if (order.status === OrderStatus.toChoose && !isNews) return
    store.inOneGo(() => {
      if (urls.length > before.length) recommendations.put({ orderId: order.id, urls })
      moveOrder(server, order.id, OrderStatus.toChoose, 'photographer', { completeUploads: order.completeUploads })
    })
  }
  server.on('POST', '/orders/recommend_refine/', 'user', closeUnedited, longBody)

  server.on('POST', '/orders/accomplish_upload_refine_signal/', 'user', (call) => {
    const order = closeUpload(call, takingRefined)
    if (!order) return
    // An upload of clips alone does not complete the delivery: at least one refined photo is
    // needed.
    if (picturesOfOrder(server, order, 'refined').length === 0) throw new Refusal(Answer.notAllowed, '缺少精修片')
    moveOrder(server, order.id, OrderStatus.toReceive, 'photographer', { completeUploads: order.completeUploads })
  })

  // Each removal that the customer could notice renews trimmedAt, so the pause is counted from the
  // latest one. Removals at minutes 0, 5 and 12 send one card, at 0, as the gaps are 5 and 7
  // minutes. One at minute 23 comes 11 minutes after the last and sends a second card.
  const tellOfRemoval = (order: Order, isSeen: boolean) => {
    const { id, status, trimmedAt = 0 } = order
    const now = clock.now()
    // A move to the same status sends the customer a card.
    if (isSeen && now - trimmedAt > trimmingTime)
      return moveOrder(server, id, status, 'photographer', { trimmedAt: now })
    if (isSeen) orders.put({ ...order, trimmedAt: now })
    announceOrder(server, order, isSeen ? ['customer', 'photographer'] : ['photographer'])
  }

  const removeFrom = (path: string, kind: OrderPhotoKind, key: string) =>
    server.on('DELETE', path, 'user', (call) => {
      const isUnedited = kind === 'unedited'
      const order = findOrderIn(server, call, 'photographer', isUnedited ? takingUnedited : takingRefined)
      const photo = orderPhotos.get(call.text(key))
      // An unknown photo ends quietly, so a repeated deletion is no error. The comparison of order
      // and kind keeps a photographer from deleting another order's photo, or a refined one
      // through the path for clips.
      if (photo?.orderId !== order.id || photo.kind !== kind) return
      const isSeen = (isUnedited ? showingUnedited : showingRefined).includes(order.status)
      // The record, the file and the notice to the parties are handled in one go, after all
      // checks.
      store.inOneGo(() => {
        orderPhotos.remove(photo.picture.url)
        discard(server, [photo.picture])
        tellOfRemoval(order, isSeen)
      })
    })
  removeFrom('/orders/one_click_uploading_by_one/', 'unedited', 'img_url')
  removeFrom('/orders/upload_refine/', 'refined', 'img_url')
  removeFrom('/orders/one_click_up_vcr/', 'clip', 'vcr_url')

  server.on('GET', '/orders/customer_choose_refine/', 'user', (call) => {
    const { order, party } = findOrder(server, call)
    // The photographer may look at any time; the customer has to wait until the status shows the
    // unedited photos.
    if (party === 'customer' && !showingUnedited.includes(order.status))
      throw new Refusal(Answer.notAllowed, '尚未发片')
    // An order without recommendations gives an empty set, so all its pictures land in the second
    // list. Each picture is in exactly one of the two.
    const recommended = new Set(recommendations.get(order.id)?.urls)
    const pictures = picturesOfOrder(server, order, 'unedited')
    const records = (isRecommended: boolean) =>
      pictures.filter(({ url }) => recommended.has(url) === isRecommended).map(orderImageRecord)
    return { recommend_refine_infos: records(true), other_negative_infos: records(false) }
  })

  /** The customer sees nothing of a delivery before it is complete. */
  const delivered = (call: Call, kind: OrderPhotoKind) => {
    const { order, party } = findOrder(server, call)
    const isHidden = party === 'customer' && !showingRefined.includes(order.status)
    return isHidden ? [] : picturesOfOrder(server, order, kind)
  }

  server.on('GET', '/orders/upload_refine/', 'user', (call) => delivered(call, 'refined').map(orderImageRecord))

  server.on('GET', '/orders/one_click_up_vcr/', 'user', (call) => {
    const { order } = findOrder(server, call)
    // The first refined photo serves as the cover of every clip, then the cover of the booking,
    // then an empty text. If the delivery is still hidden from the customer, the list of clips is
    // empty and the cover is not sent either.
    const cover = picturesOfOrder(server, order, 'refined')[0] ?? bookings.get(order.id)?.cover[0]
    return delivered(call, 'clip').map(({ url, width, height }) => ({
      cover_img: cover?.url ?? '',
      vcr_url: url,
      width: String(width),
      height: String(height),
    }))
  })

  /** Deletes the photos of abandoned uploads. */
  server.errands.everyMinute(() => {
    // A photo goes when it has a task, is at least longestRest old, and its order does not list
    // the task as complete. The age limit spares uploads that are still running. Photos without a
    // task stay; those with one whose order no longer exists go.
    const left = orderPhotos.all().flatMap(({ picture, task, orderId }) => {
      if (task === undefined || clock.now() - picture.uploadedAt < longestRest) return []
      return orders.get(orderId)?.completeUploads?.includes(task) ? [] : [picture]
    })
    store.inOneGo(() => {
      for (const { url } of left) orderPhotos.remove(url)
      discard(server, left)
    })
  })
}
