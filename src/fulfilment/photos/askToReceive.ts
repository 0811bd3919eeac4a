import { DateFormat, formatChineseDate } from '@/core/DateUtil'
import { moneyText } from '@/core/moneyText'
import type { OrderDetail } from '@/models/OrderDetail'
import { countWanted } from '@/orders/countPhotos'
import { isToBePaidBack } from '@/orders/deadlineText'
import { AlertDialogs } from '@/ui/dialogs/AlertDialogs'

/** Asks the customer before a confirmation that may cost money: photos are missing, or the order would be refunded without it. */
export async function askToReceive(order: OrderDetail, received: number, receive: () => void) {
  const reason = await whyToWait(order, received)
  if (!reason) return receive()
  const content = `${reason}确认收片将完成订单，您支付的¥${moneyText(order.total_price)}将付给摄影师。`
  AlertDialogs.showAlert({ content, onConfirm: receive })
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
