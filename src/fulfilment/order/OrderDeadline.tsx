import { receiving } from '@/agreed/OrderStatus'
import type { OrderDetail } from '@/models/OrderDetail'
import { deadlineText } from '@/orders/deadlineText'
import { serviceChat } from '@/people/serviceChat'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './OrderDeadline.module.css'

interface OrderDeadlineProps {
  order: OrderDetail
  isCustomer: boolean
}

/** What becomes of an order when nobody does anything. A customer who is to pay by keeping silent reads where to turn. */
export function OrderDeadline({ order, isCustomer }: OrderDeadlineProps) {
  const text = deadlineText(order)
  if (!text) return null
  return (
    <div className={styles.deadline}>
      <p>{text}</p>
      {isCustomer && receiving.includes(order.status ?? '') && (
        <DebouncedTapArea data-small className={styles.help} onTap={serviceChat()}>
          没有收到或有问题？<b>请联系客服</b>
        </DebouncedTapArea>
      )}
    </div>
  )
}
