import { OrderStatus } from '@/agreed/OrderStatus'
import { moneyText } from '@/core/moneyText'
import type { OrderDetail } from '@/models/OrderDetail'
import { AlertDialogs } from '@/ui/dialogs/AlertDialogs'

/** Who has received his photos has paid for them: from then on he can only ask for anything else. */
export function askToReceive({ status, total_price, chosen_count, refined_count }: OrderDetail, onConfirm: () => void) {
  const photos =
    status === OrderStatus.deliveredElsewhere
      ? '已通过其他渠道接收到所有原片、精修照片以及花絮视频'
      : '精修照片以及花絮视频没有问题，原片由摄影师另行发送'
  const isShort = status === OrderStatus.toReceive && refined_count < chosen_count
  const missing = isShort ? `您选了${chosen_count}张，目前只收到精修${refined_count}张。` : ''
  const content = `${missing}确认收片将完成订单，您支付的¥${moneyText(total_price)}将付给摄影师，并进入「待评价」状态。请确认${photos}。`
  AlertDialogs.showAlert({ content, onConfirm })
}
