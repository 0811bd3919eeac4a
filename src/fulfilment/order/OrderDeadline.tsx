import { receiving } from '@/agreed/OrderStatus'
import type { OrderDetail } from '@/models/OrderDetail'
import { deadlineText } from '@/orders/deadlineText'
import styles from './OrderDeadline.module.css'
import { ServiceHelp } from './ServiceHelp'

interface OrderDeadlineProps {
  order: OrderDetail
  isCustomer: boolean
}

/**
 * What happens to the order if neither side acts. Where that would pay the photographer, the customer also gets the link to the support
 * chat.
 */
export function OrderDeadline({ order, isCustomer }: OrderDeadlineProps) {
  const text = deadlineText(order)
  if (!text) return null
  return (
    <div className={styles.deadline}>
      <p>{text}</p>
      {isCustomer && receiving.includes(order.status ?? '') && (
        <div className={styles.help}>
          <ServiceHelp question="没有收到或有问题？" />
        </div>
      )}
    </div>
  )
}
