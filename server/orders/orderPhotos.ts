import type { Ground } from '../ground.ts'
import type { Order, OrderPhoto, OrderPhotoKind } from '../tables/orders.ts'

/** All photos in the order of their arrival, also those of unfinished and abandoned uploads. */
export const arrivedPhotos = ({ relations }: Ground, orderId: string, kind: OrderPhotoKind): OrderPhoto[] =>
  relations.photosOf(orderId).filter((photo) => photo.kind === kind)

/** The photos that count: those of complete uploads. */
export const photosOf = (server: Ground, { id, completeUploads = [] }: Order, kind: OrderPhotoKind) =>
  arrivedPhotos(server, id, kind).filter(({ task }) => task === undefined || completeUploads.includes(task))

/** The customer's choice for the retouching, without photos that were deleted since. */
export const choiceOf = ({ store: { tables } }: Ground, { id }: Pick<Order, 'id'>) =>
  (tables.choices.get(id)?.photos ?? []).filter(({ url }) => tables.orderPhotos.has(url))

export const picturesOfOrder = (server: Ground, order: Order, kind: OrderPhotoKind) =>
  photosOf(server, order, kind).map(({ picture }) => picture)
