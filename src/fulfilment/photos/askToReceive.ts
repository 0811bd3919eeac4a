import { DateFormat, formatChineseDate } from '@/core/DateUtil'
import { moneyText } from '@/core/moneyText'
import type { OrderDetail } from '@/models/OrderDetail'
import { countWanted } from '@/orders/countPhotos'
import { isToBePaidBack } from '@/orders/deadlineText'
import { AlertDialogs } from '@/ui/dialogs/AlertDialogs'
import { openOnAnswer } from '@/ui/dialogs/openOnAnswer'

/**
 * Asks the customer before a confirmation that may cost money: photos are missing, or the order would be refunded without it. Some servers
 * do not send the number of chosen photos with the order. If the customer leaves the page before it has loaded, nothing is confirmed.
 */
export function askToReceive(order: OrderDetail, received: number, receive: () => void) {
  const ask = (reason: string | undefined) => {
    if (!reason) return receive()
    const content = `${reason}确认收片将完成订单，您支付的¥${moneyText(order.total_price)}将付给摄影师。`
    AlertDialogs.showAlert({ content, onConfirm: receive })
  }
  return openOnAnswer(`receipt of ${order.order_id}`, () => whyToWait(order, received), ask)
}

async function whyToWait(order: OrderDetail, received: number): Promise<string | undefined> {
  if (isToBePaidBack(order)) {
    const by = formatChineseDate(order.next_tm, DateFormat.ZH_MONTH_DAY_HOUR_MINUTE)
    return `摄影师账号已停用。如不确认，您将于${by}收到全额退款，照片仍归您。`
  }
  const { chosen, due } = await countWanted(order)
  if (received >= Math.max(chosen, due)) return undefined
  const wanted = due > chosen ? `套餐含精修${due}张` : `您选了${chosen}张`
  return `${wanted}，目前只收到精修${received}张。`
}
