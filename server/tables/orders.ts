import type { Picture } from './pictures.ts'

export interface Order {
  /** `yyyyMMddHHmmss` and a running number. */
  id: string
  customer: string
  photographer: string
  seriesId: string
  /** `num` of the package. */
  packageNum: number
  status: string
  createdAt: number
  paidAt?: number
  beginsAt: number
  /** Fen. */
  total: number
}

/** What a photographer has delivered for an order. A picture is named by its address. */
export interface Album {
  orderId: string
  unedited: Picture[]
  /** Addresses of the unedited ones that he recommends. */
  recommended: string[]
  refined: Picture[]
  clips: Picture[]
}

export const orderTables = {
  orders: (order: Order) => order.id,
  albums: (album: Album) => album.orderId,
}
