/*
 * Builds the demo orders, their photos and their photo choices from rows dated in days and hours
 * relative to now. For each row, plantOrder takes a time from the diary and pushes a plan onto
 * garden.orders; the id and start it returns let plantPhotos file pictures under that order. One
 * PhotoRoll is shared by the whole run, so the order of the calls decides which photo each order
 * gets. Entries must be planted first, because both the series of the rows and the main customer's
 * stories are read from the store.
 */
import { OrderStatus } from '../../src/agreed/OrderStatus.ts'
import { day, hour } from '../clock.ts'
import { demoPicture } from '../drawing/demoPicture.ts'
import { photoName } from '../drawing/photoNames.ts'
import { orderId } from '../orders/newOrder.ts'
import type { OrderPhotoKind } from '../tables/orders.ts'
import type { Picture } from '../tables/pictures.ts'
import type { Series } from '../tables/series.ts'
import type { Garden } from './garden.ts'
import { quietUsername } from './plantPeople.ts'

const { toPay, toConfirm, toShoot, calledOff, refundAsked, paidBack, refundRefused, appealed } = OrderStatus
const { toDeliver, toChoose, toRefine, toReceive, deliveredElsewhere, toRate, ratedByPhotographer } = OrderStatus

/** Photos from this number on are in no entry. */
const firstPhoto = 3001

/**
 * What plantPhotos needs to know of an order. It stands apart from Row because the orders behind
 * stories exist already and bring just these fields.
 */
interface Photos {
  status: OrderStatus
  unedited?: number
  refined?: number
  /** Refined photos that the customer's story shows already. */
  told?: Picture[]
}

/**
 * The item is matched against the num of the series' packages, so it is not a position in a list.
 * Without since, the last step counts as taken right now.
 */
interface Row extends Photos {
  series: string
  item: number
  /** From today to the shoot. */
  days: number
  /** Hours since it was booked; a shoot in the past was booked ten days before. */
  age?: number
  /** Hours since its last step. */
  since?: number
  /** The customer forbids the photographer to show the photos. */
  isPrivate?: boolean
  /** The photos are handed over outside the app. */
  isDeliveredElsewhere?: boolean
}

export const mainCustomer = '100000301'

/**
 * Orders of the main customer with the main photographer, one at each step; those that both have rated belong to the customer's stories. Of
 * the shoots to come there is one for each rule of refund.
 */
const mainOrders: Row[] = [
  { status: toShoot, series: 's1007', item: 2, days: 10, age: 50 },
  { status: toShoot, series: 's1036', item: 1, days: 3, age: 90 },
  { status: toShoot, series: 's1027', item: 1, days: 20, age: 120 },
  { status: toShoot, series: 's1014', item: 1, days: 40, age: 60 },
  { status: toPay, series: 's1007', item: 1, days: 25, age: 1 },
  { status: toConfirm, series: 's1014', item: 1, days: 17, age: 2 },
  { status: toDeliver, series: 's1007', item: 2, days: -1 },
  { status: toChoose, series: 's1007', item: 2, days: -3, since: 20, unedited: 300 },
  { status: toRefine, series: 's1007', item: 2, days: -6, since: 5, unedited: 12 },
  { status: toReceive, series: 's1036', item: 2, days: -9, since: 5, unedited: 15, refined: 6 },
  { status: toReceive, series: 's1007', item: 2, days: -12, since: 9, unedited: 12, refined: 60 },
  { status: deliveredElsewhere, series: 's1027', item: 1, days: -8, since: 30 },
  { status: toRate, series: 's1007', item: 1, days: -18, since: 50, unedited: 12, refined: 6 },
  { status: ratedByPhotographer, series: 's1014', item: 1, days: -27, since: 200, unedited: 12, refined: 6 },
  { status: calledOff, series: 's1036', item: 1, days: 8, age: 200, since: 176 },
  { status: refundAsked, series: 's1007', item: 2, days: 19, age: 100, since: 5 },
  { status: paidBack, series: 's1027', item: 2, days: 5, age: 300, since: 100 },
  { status: refundRefused, series: 's1014', item: 1, days: 22, age: 200, since: 4 },
  { status: appealed, series: 's1007', item: 1, days: 12, age: 170, since: 3 },
  { status: toRate, series: 's1036', item: 1, days: -22, since: 90, isDeliveredElsewhere: true },
]

/** Orders of the main customer whose series was deleted or taken off sale since. */
const formerSeries: Row[] = [
  { status: toShoot, series: 's1041', item: 1, days: 28, age: 70 },
  { status: toShoot, series: 's1042', item: 1, days: 33, age: 45 },
]

/** The photographer's next four weeks with other customers. */
const otherDays = [1, 2, 4, 4, 5, 7, 8, 8, 11, 13, 14, 15, 15, 18, 20, 21, 23, 24, 26, 27]
const otherPackages: [series: string, item: number][] = [
  ['s1007', 2],
  ['s1036', 1],
  ['s1014', 1],
  ['s1027', 1],
  ['s1007', 1],
]
/**
 * The keys are positions in otherDays, not days: 2, 7 and 12 stand for days 4, 8 and 15. Each
 * leaves a remainder of 2 when divided by five, so all three customers book package 1 of s1014.
 */
const otherCustomers: Record<number, string> = { 2: '100000304', 7: '100000303', 12: '100000305' }

/** Other deliveries of the photographer, for customers who never sign in. */
const otherDeliveries: Row[] = [
  { status: toDeliver, series: 's1036', item: 1, days: -1 },
  { status: toDeliver, series: 's1014', item: 1, days: -2 },
  { status: toChoose, series: 's1007', item: 1, days: -4, since: 30, unedited: 40 },
  { status: toChoose, series: 's1027', item: 1, days: -5, since: 50, unedited: 24 },
  { status: toRefine, series: 's1036', item: 2, days: -7, since: 12, unedited: 30 },
  { status: toRefine, series: 's1007', item: 2, days: -8, since: 26, unedited: 18 },
  { status: toReceive, series: 's1014', item: 1, days: -11, since: 40, unedited: 20, refined: 9 },
  { status: toReceive, series: 's1027', item: 1, days: -14, since: 70, unedited: 24, refined: 8 },
  { status: deliveredElsewhere, series: 's1036', item: 1, days: -10, since: 60 },
  { status: deliveredElsewhere, series: 's1007', item: 1, days: -13, since: 90 },
  { status: toRate, series: 's1014', item: 1, days: -16, since: 60, unedited: 16, refined: 7, isPrivate: true },
]

export function plantOrders(garden: Garden) {
  const photos = new PhotoRoll()
  for (const row of mainOrders) plantPhotos(garden, photos, row, plantOrder(garden, mainCustomer, row))
  otherDeliveries.forEach((row, index) => {
    // Steps of 97 give each delivery a customer of its own: index 0 leads to quietUsername(31),
    // index 1 to quietUsername(128).
    const order = plantOrder(garden, quietUsername(index * 97 + 31), row)
    plantPhotos(garden, photos, row, order)
    if (row.isPrivate) {
      garden.store.tables.albumRules.put({
        ...{ orderId: order.id, noCameristShare: true },
        ...{ onlyFriends: false, noShare: false },
      })
    }
  })
  // Orders behind the main customer's stories: their photos include those of the story.
  for (const entry of garden.store.tables.entries.all()) {
    if (entry.kind !== 'story' || entry.author !== mainCustomer) continue
    // Plans carry no id, so it is worked out again from number and createdAt, the same two values
    // from which plantOrder makes the id it returns.
    const order = garden.orders.find(({ number, createdAt }) => orderId(number, createdAt) === entry.orderId)
    if (!order) continue
    const delivered = { status: order.status, unedited: 12, refined: 6, told: entry.pictures }
    plantPhotos(garden, photos, delivered, { id: entry.orderId, beginsAt: order.beginsAt })
  }

  otherDays.forEach((days, index) => {
    // The five packages come round in turn. The remainder is always a valid position, so the
    // fallback just satisfies the type.
    const [series, item] = otherPackages[index % otherPackages.length] ?? ['s1007', 1]
    const customer = otherCustomers[index] ?? quietUsername(index * 61 + 7)
    // Ages spread between 40 and 299 hours without a random draw: index 7 gives 40 + 259 = 299,
    // index 8 wraps round to 40 + 36 = 76.
    plantOrder(garden, customer, { status: toShoot, series, item, days, age: 40 + ((index * 37) % 260) })
  })
  for (const row of formerSeries) plantOrder(garden, mainCustomer, row)
}

/** Gives out each photo once. */
class PhotoRoll {
  next = firstPhoto

  /**
   * All photos of one call share the time `at`. A negative count yields an empty list, since
   * Array.from treats such a length as zero.
   */
  take(count: number, at: number) {
    return Array.from({ length: count }, () => demoPicture(photoName(this.next++), at))
  }
}

function plantPhotos(
  { store }: Garden,
  roll: PhotoRoll,
  row: Photos,
  { id, beginsAt }: { id: string; beginsAt: number },
) {
  const { orderPhotos, recommendations, choices } = store.tables
  const { status, unedited = 0, refined = 0, told = [] } = row
  // Rows without unedited photos, such as shoots to come or orders delivered elsewhere, get no
  // recommendations or choices either.
  if (unedited === 0) return
  const put = (kind: OrderPhotoKind, pictures: Picture[]) => {
    for (const picture of pictures) orderPhotos.put({ orderId: id, kind, picture })
  }
  const photos = roll.take(unedited, beginsAt + day)
  put('unedited', photos)
  // The photos recommended are the first of the roll: 20 for the order with 300 photos, 4 for one
  // with 12.
  recommendations.put({ orderId: id, urls: photos.slice(0, unedited > 100 ? 20 : 4).map(({ url }) => url) })
  // At toChoose the customer still has to pick, so a stored choice would contradict the status.
  // Orders with photos at other steps get the first six as chosen, each paired with the wish at
  // the same place.
  if (status !== toChoose) {
    const chosen = photos.slice(0, 6).map(({ url }, place) => ({ url, requirement: wishes[place] ?? '' }))
    choices.put({ orderId: id, photos: chosen })
  }
  // Photos told in the story count towards the refined ones: with 4 told and 6 refined, 2 new ones
  // are taken. A story with more than 6 keeps them all and takes none.
  put('refined', [...told, ...roll.take(refined - told.length, beginsAt + 3 * day)])
  // The clip borrows the next photo number without using it up. Names still differ between orders,
  // because each order with a clip has taken unedited photos from the roll first.
  if (refined > 0) put('clip', [demoClip(roll.next, beginsAt + 3 * day)])
}

const wishes = ['肤色自然一点', '', '背景里的路人可以去掉吗？', '', '', '裁成竖图']

function plantOrder({ store, now, ids, orders, diary }: Garden, customer: string, row: Row) {
  const { status, series: seriesId, item: packageNum, days, age, since = 0, isDeliveredElsewhere } = row
  const series = store.tables.entries.get(seriesId) as Series
  const item = series.form.packages.find(({ num }) => num === packageNum)
  if (!item) throw new Error(`${seriesId} has no package ${packageNum}`)
  // The sign of days sets the direction passed to the diary. Later dates build on the start it
  // returns, not on the one asked for, so the plan and its photos agree.
  const beginsAt = diary.take(series, item, now + days * day, days > 0 ? 1 : -1)
  // Without an age the booking hangs on the shoot: one that began 3 days ago was booked 13 days
  // ago. With an age of 50 it was booked 50 hours before now, wherever the shoot lies.
  const createdAt = age === undefined ? beginsAt - 10 * day : now - age * hour
  const number = ids.nextNumber('order')
  const changedAt = now - since * hour
  const plan = { number, customer, seriesId, packageNum, createdAt, beginsAt, status, changedAt }
  orders.push({ ...plan, isDeliveredElsewhere })
  return { id: orderId(number, createdAt), beginsAt }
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
