import type { OrderDetail } from '@/models/OrderDetail'
import { photographerOf } from '@/orders/orderPeople'
import { chatInGroup } from '@/people/chatWith'
import { AppImages } from '@/ui/AppImages'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './OrderTeam.module.css'

/** Who comes to the shoot, and the group where they talk. */
export function OrderTeam({ order }: { order: OrderDetail }) {
  const { group_id } = order
  const members = {
    摄影师: order.camerist_staff_nickname ?? photographerOf(order).nickname,
    化妆师: order.cosmetician_staff_nickname,
    后期: order.later_staff_nickname,
    助理: order.assistant_staff_nickname,
    场地: order.field_staff_nickname,
    服装: order.fashion_staff_nickname,
  }
  return (
    <section className={styles.team}>
      <header>
        <h3>服务组</h3>
        <DebouncedTapArea
          data-small
          aria-label="服务组群聊"
          disabled={!group_id}
          onTap={() => group_id && chatInGroup(group_id)}
        >
          <img src={group_id ? AppImages.orderGroupS : AppImages.orderGroupD} alt="" />
        </DebouncedTapArea>
      </header>
      <ul>
        {Object.entries(members).map(([role, nickname]) => (
          <li key={role}>
            {role}：<span>{nickname || '无'}</span>
          </li>
        ))}
      </ul>
    </section>
  )
}
