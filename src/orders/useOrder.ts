import { useCallback, useEffect, useEffectEvent, useRef, useState } from 'react'
import type { OrderStatus } from '@/agreed/OrderStatus'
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
  /** The statuses that the page is for. Once the order has left them, its main page replaces this one. */
  statuses?: readonly string[]
  /** Loads what else the page shows, such as photos. Called whenever that may have changed since the page was opened. */
  loadBesides?: () => void
}

const { customerPlanDetailPage } = RouteTable

const isSameOrder = (one: unknown, other: OrderDetail) => one instanceof OrderDetail && one.order_id === other.order_id

/** Polling: events for open pages are lost while the chat socket is disconnected. */
const watchInterval = 60_000

/**
 * An order that is kept up to date: first as `given`, then as the server has it. It loads anew with each event about it, when the page
 * comes into sight, after each step, and once a minute. Send every step of the page by `takeStep`.
 */
export function useOrder(given: OrderDetail, { statuses, loadBesides }: OrderPageOptions = {}) {
  const [order, setOrder] = useState(given)
  const latestLoad = useRef(0)
  /** The load that has brought what is shown. Answers to earlier ones are ignored. */
  const shownLoad = useRef(0)
  const isLeaving = useRef(false)
  const isSeen = useIsPageSeen()
  const { order_id = '', camerist_id } = given

  const reload = useCallback(async () => {
    const load = ++latestLoad.current
    const now = await OrderApi.fetchOrderDetail(order_id)
    if (!now || load < shownLoad.current) return
    shownLoad.current = load
    setOrder(now)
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
      shownLoad.current = ++latestLoad.current
    }
  }, [isSeen, reload])
  useOnReturn(() => loadBesides?.())
  const onNews = () => {
    // A covered page reloads its order when it is seen again. Its photos load now: the full-screen viewer above may show them.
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

  /** Sends a step and tells other pages of it: lists show the status `next` at once. True if the server has accepted it. */
  const takeStep = async ({ next, ...step }: Step & { next?: OrderStatus }) => {
    // The user takes this step: no message that the order has moved on.
    isLeaving.current = true
    const event = new OrderChangedEvent(next && order_id, next, order.status)
    const { ok } = await sendStep({ event, failed: '请求失败', ...step })
    isLeaving.current = false
    // The server may have taken the step, and only its answer was lost.
    if (!ok) onNews()
    return ok
  }

  return { order, isCustomer: camerist_id !== ApiClient.currentUsername(), takeStep, reload }
}
