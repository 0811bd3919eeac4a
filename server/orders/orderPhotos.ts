import type { Ground } from '../ground.ts'
import type { Order, OrderPhoto, OrderPhotoKind } from '../tables/orders.ts'

/** All that has come, in its order: also of an upload that is still under way, or was given up. */
export const arrivedPhotos = ({ relations }: Ground, orderId: string, kind: OrderPhotoKind): OrderPhoto[] =>
  relations.photosOf(orderId).filter((photo) => photo.kind === kind)

/** Those that count: their own upload is complete. */
export const photosOf = (server: Ground, { id, completeUploads = [] }: Order, kind: OrderPhotoKind) =>
  arrivedPhotos(server, id, kind).filter(({ task }) => task === undefined || completeUploads.includes(task))

/** What the customer wants refined, of photos that are still there. */
export const choiceOf = ({ store: { tables } }: Ground, { id }: Pick<Order, 'id'>) =>
  (tables.choices.get(id)?.photos ?? []).filter(({ url }) => tables.orderPhotos.has(url))

export const picturesOfOrder = (server: Ground, order: Order, kind: OrderPhotoKind) =>
  photosOf(server, order, kind).map(({ picture }) => picture)
