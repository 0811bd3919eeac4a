import { refinedDue } from '@/agreed/refinedDue'
import type { OrderDetail } from '@/models/OrderDetail'
import { OrderApi } from './OrderApi'

/* Numbers of an order's photos. Those that the server does not send are counted from the loaded photos: 0 if the load fails. */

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
 * How many refined photos an order needs. `chosen`: those that the customer chose. `due`: those without which the order does not complete
 * by itself. It is 0 at servers without refund rules, where no order completes by itself.
 */
export async function countWanted(order: OrderDetail) {
  const chosen = await countChosen(order)
  const due = order.refund_rules ? refinedDue(chosen, await countUnedited(order), order) : 0
  return { chosen, due }
}
