import { ChatMessageDao } from '@/im/database/ChatMessageDao'
import { InteractionNoticeDao } from '@/im/database/InteractionNoticeDao'
import type { OfficialNotice, SystemNotice } from '@/im/database/NoticeMessageRecord'
import type { OrderMessage } from '@/models/OrderMessage'
import { OrderListCard } from '@/orders/OrderListCard'
import { openOrderCard } from '@/orders/openOrderCard'
import { orderOfCard } from '@/orders/orderOfCard'
import { type CountedList, CountTabs } from './CountTabs'
import { UnreadDot } from './NoticeRow'
import styles from './NoticesTab.module.css'
import { OfficialNoticeItem, OrderNoticeCard } from './OrderNoticeCard'

/** Opens the order of a reminder, which counts as read only if that has worked. */
async function openReminder({ order_id, status, msgid }: OrderMessage) {
  const isOpen = await openOrderCard(order_id, status, { leadsOn: true })
  if (isOpen) await ChatMessageDao.markRead(msgid)
}

const lists: CountedList[] = [
  {
    title: '云选片',
    kinds: ['order_op'],
    emptyText: '你还没有云选片记录哟~',
    readPage: InteractionNoticeDao.listOrderOps,
    buildItem: (notice: SystemNotice) => <OrderNoticeCard notice={notice} />,
  },
  {
    title: '交易提醒',
    kinds: ['cards'],
    emptyText: '你还没有交易记录哟~',
    readPage: (after) => ChatMessageDao.orderMessages(after?.msgid),
    buildItem: (card: OrderMessage) => (
      <div className={styles.card}>
        <OrderListCard small order={orderOfCard(card, card.partner)} onTap={() => openReminder(card)} />
        {card.isRead !== 1 && <UnreadDot />}
      </div>
    ),
  },
  {
    title: '其他',
    kinds: ['system', 'activity'],
    emptyText: '暂无其他系统消息~',
    readPage: InteractionNoticeDao.listSystemNotices,
    buildItem: (notice: OfficialNotice) => <OfficialNoticeItem notice={notice} />,
  },
]

/** Notices about orders and from the staff. An order card is listed here and in its chat, and is marked as read in both at once. */
export const NoticesTab = ({ isShown }: { isShown: boolean }) => <CountTabs lists={lists} isShown={isShown} />
