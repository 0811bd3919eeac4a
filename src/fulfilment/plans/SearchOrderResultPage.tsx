/*
 * Searches the photographer's orders and lists the matches. The page holds two states: the text
 * being typed, and the search last submitted. Only the second reaches FoundOrders, so typing alone
 * leaves the results as they are until the field calls searchFor.
 */
import { useState } from 'react'
import { OrderStatus } from '@/agreed/OrderStatus'
import { eventBus, OrderIdEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import type { OrderDetail } from '@/models/OrderDetail'
import { OrderApi } from '@/orders/OrderApi'
import { OrderListCard } from '@/orders/OrderListCard'
import { useOrderList } from '@/orders/useOrderList'
import { SearchInputBar } from '@/ui/bars/SearchInputBar'
import { TitleBar } from '@/ui/bars/TitleBar'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import styles from './SearchOrderResultPage.module.css'

interface SearchOrderResultPageProps {
  /** Part of an order's number, or of a customer's name. */
  search_key: string
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/searchOrderResultPage': SearchOrderResultPageProps
  }
}

/** The photographer's orders that match a number or a customer's name, with a field for another search. */
export function SearchOrderResultPage({ search_key }: SearchOrderResultPageProps) {
  const [text, setText] = useState(search_key)
  // The turn is the key of FoundOrders. Searching "12" twice gives turn 1 and then 2, so React
  // mounts a new list and asks again, although the word is the same.
  const [search, setSearch] = useState({ word: search_key, turn: 0 })
  const searchFor = (word: string) => {
    // An empty field keeps the current results and announces nothing.
    if (word === '') return
    // Only searches made on this page are announced here, not the word it was opened with.
    eventBus.fire(new OrderIdEvent(word))
    setSearch(({ turn }) => ({ word, turn: turn + 1 }))
  }
  return (
    <PageScaffold bar={<TitleBar middle={<SearchInputBar value={text} onChange={setText} onSearch={searchFor} />} />}>
      <FoundOrders key={search.turn} word={search.word} />
    </PageScaffold>
  )
}

/** Statuses in which the photographer has rated the order: a tap opens the evaluations. */
const evaluated: readonly string[] = [OrderStatus.ratedByPhotographer, OrderStatus.ratedByBoth]

function FoundOrders({ word }: { word: string }) {
  const bloc = useOrderList(() => OrderApi.searchOrders(word))
  // Both target pages take the whole order. One without a status is looked up as an empty string,
  // since the list holds only strings.
  const open = (order: OrderDetail) =>
    navigator.push(
      evaluated.includes(order.status ?? '') ? RouteTable.evaluationInfoPage : RouteTable.customerPlanDetailPage,
      { order },
    )
  return (
    <RefreshListPage
      bloc={bloc}
      pullUpEnabled={false}
      emptyText=""
      className={styles.orders}
      buildItem={(order: OrderDetail) => <OrderListCard order={order} onTap={() => open(order)} />}
    />
  )
}
