/*
 * Shows the details of an order as a whole page, as a long column with every status, and in the
 * two sheets about a refund. The orders extend the basic ones from the orders scenes with the
 * fields that the details need. The customer and the photographer views use the same data and
 * differ in one flag. No action has an effect, since the action object answers everything with an
 * empty function.
 */
import { useRef } from 'react'
import { OrderDetailContent } from '@/fulfilment/order/OrderDetailContent'
import { OrderDetailBar, OrderDetailHeader } from '@/fulfilment/order/OrderDetailHeader'
import type { OrderActions } from '@/fulfilment/order/orderActionButtons'
import { RefundAgreeSheet, RefuseRefundReminderSheet } from '@/fulfilment/order/RefundAgreeSheet'
import { OrderDetail } from '@/models/OrderDetail'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { DemoPage } from '../DemoPage'
import type { Scene, SceneGroup } from '../Scene'
import { allSteps, orderIn } from './orders'

const nothing = () => {}
/**
 * Every property that is read gives the empty function, so the buttons find a handler for any
 * action and new actions need no change here.
 */
const actions = new Proxy({} as OrderActions, { get: () => nothing })

/**
 * The basic order comes first, so the later groups can add to it or replace its fields. A
 * condition that is false spreads to nothing: only status '5' gets coordinates, with the longitude
 * first, and only '31' to '34' get a refund. The refund is half of the total: 809.1 / 2 = 404.55.
 */
const bookedOrder = (status: string) =>
  OrderDetail.fromJson({
    ...orderIn(status),
    ...{ end_datetime: '2026-07-04 13:30:00', create_time: '2026-06-15 14:32:07', early: '15分钟', score: 4.9 },
    ...{ negative_numbers: '80', refinement_numbers: '12', video_long: '15', suit_numbers: '2' },
    ...{ total_price: '809.1', activity_type: '4', pay_type: 'p001', phone: '12000000201' },
    ...{ place_name: '断桥', place_address: '浙江省杭州市西湖区北山街' },
    ...(status === '5' && { place_lal: '120.148732,30.242489', group_id: 'g1042', later_staff_nickname: '阿澈' }),
    ...{ next_status: '32', next_tm: '2026-06-19 09:12:40' },
    ...(['31', '32', '33', '34'].includes(status) && { refund_price: '404.55' }),
  })

interface SideProps {
  isCustomer: boolean
}

function Page({ isCustomer }: SideProps) {
  // The scrolling body is shared by the scaffold, which fills the ref, and by the bar and the
  // content, which receive it.
  const body = useRef<HTMLElement>(null)
  // Filled by the header and handed to the bar, so the bar can refer to the cover.
  const cover = useRef<HTMLElement>(null)
  // Status '5' is the one with coordinates, so this page has what the map needs.
  const order = bookedOrder('5')
  return (
    <PageScaffold bar={<OrderDetailBar order={order} scroller={body} cover={cover} />} scrolls body={body}>
      <OrderDetailHeader ref={cover} order={order} />
      <OrderDetailContent order={order} isCustomer={isCustomer} actions={actions} scroller={body} />
    </PageScaffold>
  )
}

/** The details of an order in each status, one below the other. Only one has coordinates, and so a map. */
function AllSteps({ isCustomer }: SideProps) {
  // Stays null, because this column has no scrolling element of its own to attach it to.
  const scroller = useRef(null)
  return allSteps.map((status) => (
    <OrderDetailContent
      key={status}
      order={bookedOrder(status)}
      isCustomer={isCustomer}
      actions={actions}
      scroller={scroller}
    />
  ))
}

/**
 * Allows 975 for each order, so the 18 statuses need 17550. The height follows when a status is
 * added to the list.
 */
const everyStep = (name: string, isCustomer: boolean): Scene => ({
  name,
  height: 975 * allSteps.length,
  view: <AllSteps isCustomer={isCustomer} />,
})

/**
 * Spreads a finished order into fromJson again, so that has to accept its own result. The clause
 * about 50 percent agrees with the refund of 404.55 out of 809.1.
 */
const request = OrderDetail.fromJson({
  ...bookedOrder('31'),
  ...{ refund_clause: '提前15天取消可获得50%退款', refund_reason: '自己行程变更' },
})

export const group: SceneGroup = {
  title: '订单详情',
  scenes: [
    { name: '订单详情', view: <Page isCustomer /> },
    { name: '退款金额', view: <DemoPage />, open: () => RefundAgreeSheet.show(request, nothing), height: 500 },
    { name: '拒绝提醒', view: <DemoPage />, open: () => RefuseRefundReminderSheet.show(request, nothing), height: 500 },
    everyStep('客户，每个状态', true),
    everyStep('摄影师，每个状态', false),
  ],
}
