/*
 * Chooses how a chat entry is drawn. A message from `server` becomes a plain line whatever its
 * kind, an order card is parsed from the message's data, and the rest goes on to `MessageBubble`
 * with the row's props. Lines and orders show their time even without `hasTime`.
 */
import { memo } from 'react'
import { kindOf } from '@/agreed/messageKinds'
import type { ChatConversation } from '@/models/ChatConversation'
import { OrderMessage } from '@/models/OrderMessage'
import { OrderListCard } from '@/orders/OrderListCard'
import { openOrderCard } from '@/orders/openOrderCard'
import { orderOfCard } from '@/orders/orderOfCard'
import { MessageBubble, type MessageBubbleProps } from './MessageBubble'
import styles from './MessageRow.module.css'

interface MessageRowProps extends Omit<MessageBubbleProps, 'kind'> {
  hasTime: boolean
}

/** A row of a chat: a line about the chat itself, the card of an order, or a message. */
export const MessageRow = memo(function MessageRow(props: MessageRowProps) {
  const { message, hasTime, chat } = props
  const isLine = message.sender === 'server'
  const kind = kindOf(message)
  // TypeScript narrows `kind` through this constant, so the last branch can pass it on as a kind
  // without order cards.
  const isOrder = kind === 'orderCard'
  return (
    <article className={styles.row}>
      {(hasTime || isLine || isOrder) && <time className={styles.note}>{message.send_tm}</time>}
      {isLine ? (
        <p className={styles.note}>{message.data}</p>
      ) : isOrder ? (
        <OrderCard card={OrderMessage.fromMapText(message.data)} chat={chat} />
      ) : (
        <MessageBubble {...props} kind={kind} />
      )}
    </article>
  )
})

function OrderCard({ card, chat }: { card: OrderMessage; chat: ChatConversation }) {
  // Without an id there is no order to open, so no card that can be tapped is drawn.
  if (!card.order_id) return <p className={styles.note}>无法显示此消息</p>
  return <OrderListCard small order={orderOfCard(card, chat)} onTap={() => openOrderCard(card.order_id, card.status)} />
}
