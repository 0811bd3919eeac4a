import { useCallback, useEffect, useEffectEvent, useRef, useState } from 'react'
import { OrderCardEvent, OrderChangedEvent, OrderPhotosChangedEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { useEvent } from '@/core/useEvent'
import { OrderDetail } from '@/models/OrderDetail'
import { ApiClient } from '@/net/ApiClient'
import { showToast } from '@/platform/showToast'
import { type Step, sendStep } from '@/ui/dialogs/sendStep'
import { useIsPageSeen, useOnReturn } from '@/ui/visual/useIsPageSeen'
import { OrderApi } from './OrderApi'
import { movedOnText } from './orderStatusText'

interface OrderPageOptions {
  /** The steps that the page is for. Once the order has left them, its own page takes the place. */
  statuses?: readonly string[]
  /** Loads what the page shows besides, such as photos: called whenever something may have changed since it was opened. */
  loadBesides?: () => void
}

const { customerPlanDetailPage } = RouteTable

const isSameOrder = (one: unknown, other: OrderDetail) => one instanceof OrderDetail && one.order_id === other.order_id

/** A phone that has no line to the chats for a while misses what is told to open pages alone. */
const watchInterval = 60_000

/**
 * An order as it stands now: at once as the page was handed it, then as the server has it, anew with each card about it, whenever
 * the page comes into sight, after each step and once a minute. All steps of its page take the one road of `takeStep`.
 */
export function useOrder(given: OrderDetail, { statuses, loadBesides }: OrderPageOptions = {}) {
  const [order, setOrder] = useState(given)
  const latestLoad = useRef(0)
  const isLeaving = useRef(false)
  const isSeen = useIsPageSeen()
  const { order_id = '', camerist_id } = given

  const reload = useCallback(async () => {
    const load = ++latestLoad.current
    const now = await OrderApi.fetchOrderDetail(order_id)
    if (now && load === latestLoad.current) setOrder(now)
  }, [order_id])

  const onWatch = useEffectEvent(() => {
    reload()
    loadBesides?.()
  })
  useEffect(() => {
    if (!isSeen) return
    reload()
    const watch = setInterval(() => onWatch(), watchInterval)
    return () => {
      clearInterval(watch)
      latestLoad.current++
    }
  }, [isSeen, reload])
  useOnReturn(() => loadBesides?.())
  const onNews = () => {
    // A page that is not seen loads when it is. Its photos may be seen from another one, large.
    if (isSeen) reload()
    loadBesides?.()
  }
  useEvent(OrderCardEvent, ({ orderId = order_id }) => orderId === order_id && onNews())
  useEvent(OrderChangedEvent, onNews)
  useEvent(OrderPhotosChangedEvent, onNews)

  const isOver = statuses !== undefined && !statuses.includes(order.status ?? '')
  useEffect(() => {
    if (!isOver || !isSeen || isLeaving.current) return
    isLeaving.current = true
    showToast(movedOnText(statuses?.[0]))
    const below = navigator.pages.at(-2)
    const isOpen = below?.name === customerPlanDetailPage && isSameOrder(below.arguments.order, order)
    if (isOpen) navigator.pop()
    else navigator.replace(customerPlanDetailPage, { order })
  })

  /** Sends a step and tells other pages of it. True when the server has taken it. */
  const takeStep = async (step: Step) => {
    // The step that he takes himself is no news to him.
    isLeaving.current = true
    const { ok } = await sendStep({ event: new OrderChangedEvent(), failed: '请求失败', ...step })
    isLeaving.current = false
    // Perhaps only the answer was lost.
    if (!ok) onNews()
    return ok
  }

  return { order, isCustomer: camerist_id !== ApiClient.currentUsername(), takeStep, reload }
}
