import { refinedDue } from '@/agreed/refinedDue'
import type { OrderDetail } from '@/models/OrderDetail'
import { OrderApi } from './OrderApi'

/*
 * How many photos an order has. Where the server does not tell it with the order, they are counted; what cannot be loaded counts
 * as none.
 */

export const countUnedited = async ({ order_id = '', unedited_count }: OrderDetail) => {
  if (unedited_count !== undefined) return unedited_count
  const { recommend_refine_infos = [], other_negative_infos = [] } = (await OrderApi.fetchPhotoChoice(order_id)) ?? {}
  return recommend_refine_infos.length + other_negative_infos.length
}

export const countChosen = async ({ order_id = '', chosen_count }: OrderDetail) =>
  chosen_count ?? (await OrderApi.fetchPendingRefines(order_id))?.length ?? 0

export const countRefined = async ({ order_id = '', refined_count }: OrderDetail) =>
  refined_count ?? (await OrderApi.fetchRefinedPhotos(order_id))?.length ?? 0

/**
 * How many refined photos an order has to bring: `chosen` by its customer, and `due` before it receives itself, which it does only where
 * the server goes by rules.
 */
export async function countWanted(order: OrderDetail) {
  const chosen = await countChosen(order)
  const due = order.refund_rules ? refinedDue(chosen, await countUnedited(order), order) : 0
  return { chosen, due }
}
