/*
 * Lists the crew that `useCrew` finds for an order, with a button for the group chat. An order
 * without a group keeps the button, but it is disabled and has another icon.
 */
import type { OrderDetail } from '@/models/OrderDetail'
import { useCrew } from '@/orders/useCrew'
import { chatInGroup } from '@/people/chatWith'
import { AppImages } from '@/ui/AppImages'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './OrderTeam.module.css'

/** The crew of a shoot, and the way to its group chat. */
export function OrderTeam({ order }: { order: OrderDetail }) {
  const { group_id } = order
  // The role is the React key, so it must not occur twice. An empty nickname shows 无, like a
  // missing one.
  const crew = useCrew(order)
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
        {crew.map(({ role, title, nickname }) => (
          <li key={role}>
            {title}：<span>{nickname || '无'}</span>
          </li>
        ))}
      </ul>
    </section>
  )
}
