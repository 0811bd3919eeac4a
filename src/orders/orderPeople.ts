import { AppGlobals } from '@/models/AppGlobals'
import type { OrderDetail } from '@/models/OrderDetail'
import { UserProfile } from '@/models/UserProfile'

/** The other side of an order. `nickname` and `photo` of the record are always theirs. */
export function partnerOf({ camerist_id, consumer_id, nickname, photo }: OrderDetail): UserProfile {
  const isPhotographer = camerist_id === AppGlobals.currentUser?.username
  return UserProfile.of({ username: isPhotographer ? consumer_id : camerist_id, nickname, photo_url: photo })
}

export function photographerOf(order: OrderDetail): UserProfile {
  const { currentUser } = AppGlobals
  return currentUser && currentUser.username === order.camerist_id ? currentUser : partnerOf(order)
}
