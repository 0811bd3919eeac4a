import { day, hour } from '../clock.ts'
import { demoPicture } from '../drawing/demoPicture.ts'
import { photoName } from '../drawing/photoNames.ts'
import { orderId } from '../orders/newOrder.ts'
import type { OrderStatus } from '../tables/orders.ts'
import type { Picture } from '../tables/pictures.ts'
import type { Garden } from './garden.ts'

/** Photos from this number on stand in no entry. */
const firstPhoto = 3001

/** Orders of the main customer with the main photographer: the steps at which photos are delivered, and one to come. */
const rows: { status: OrderStatus; days: number; unedited: number; refined: number }[] = [
  { status: '6', days: 1, unedited: 0, refined: 0 },
  { status: '10', days: 6, unedited: 12, refined: 0 },
  { status: '11', days: 9, unedited: 12, refined: 6 },
  { status: '11', days: 12, unedited: 12, refined: 60 },
  { status: '5', days: -9, unedited: 0, refined: 0 },
]

export function plantOrders({ store, now, ids, orders }: Garden) {
  let nextPhoto = firstPhoto
  const take = (count: number, at: number) =>
    Array.from({ length: count }, () => demoPicture(photoName(nextPhoto++), at))
  for (const { status, days, unedited, refined } of rows) {
    const beginsAt = now - days * day
    const createdAt = beginsAt - 10 * day
    const number = ids.nextNumber('order')
    const booked = { customer: '100000301', seriesId: 's1007', packageNum: 2, activity: '0' }
    orders.push({ number, ...booked, createdAt, beginsAt, status, changedAt: now - 5 * hour })
    const photos = take(unedited, beginsAt + day)
    store.tables.albums.put({
      orderId: orderId(number, createdAt),
      unedited: photos,
      recommended: photos.slice(0, 4).map((photo) => photo.url),
      refined: take(refined, beginsAt + 3 * day),
      clips: refined > 0 ? [demoClip(nextPhoto, beginsAt + 3 * day)] : [],
    })
  }
}

const demoClip = (photo: number, uploadedAt: number): Picture => ({
  url: `files/seed/clip-${photo}.webm`,
  width: 720,
  height: 480,
  name: `clip-${photo}.webm`,
  hash: '',
  size: 0,
  uploadedAt,
})
