import { useCallback, useEffect, useRef, useState } from 'react'
import { eventBus, OrderCardEvent, OrderChangedEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { useEvent } from '@/core/useEvent'
import type { OrderDetail } from '@/models/OrderDetail'
import { ApiClient, type ApiResponse } from '@/net/ApiClient'
import { showToast } from '@/platform/showToast'
import { LoadingDialog } from '@/ui/dialogs/LoadingDialog'
import { useIsPageSeen } from '@/ui/visual/useIsPageSeen'
import { OrderApi } from './OrderApi'
import { movedOnText } from './orderStatusText'

interface OrderPageOptions {
  /** The steps that the page is for. Once the order has left them, its own page takes the place. */
  statuses?: readonly string[]
}

/**
 * An order as it stands now: at once as the page was handed it, then as the server has it, anew with each card about it, whenever
 * the page comes into sight and after each step. All steps of its page take the one road of `takeStep`.
 */
export function useOrder(given: OrderDetail, { statuses }: OrderPageOptions = {}) {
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

  useEffect(() => {
    if (isSeen) reload()
    return () => {
      latestLoad.current++
    }
  }, [isSeen, reload])
  useEvent(OrderCardEvent, ({ orderId }) => orderId === order_id && reload())

  const isOver = statuses !== undefined && !statuses.includes(order.status ?? '')
  useEffect(() => {
    if (!isOver || !isSeen || isLeaving.current) return
    isLeaving.current = true
    showToast(movedOnText(statuses?.[0]))
    navigator.replace(RouteTable.customerPlanDetailPage, { order })
  })

  /** Sends a step and tells other pages of it. True when the server has taken it; the page then closes, or shows what came of it. */
  const takeStep = async (send: () => Promise<ApiResponse>, event: object = new OrderChangedEvent()) => {
    LoadingDialog.show({ staysOnBack: true })
    isLeaving.current = true
    const response = await send()
    LoadingDialog.hide()
    isLeaving.current = response.ok
    if (response.ok) eventBus.fire(event)
    else showToast(response.reason)
    // However it has ended: perhaps only the answer was lost.
    reload()
    return response.ok
  }

  return { order, isCustomer: camerist_id !== ApiClient.currentUsername(), takeStep, reload }
}
