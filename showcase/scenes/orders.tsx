/*
 * Shows orders as list cards, plan cards and album cards, plus the sheet that asks for a reason.
 * The cards are built from one function that makes an order for a given status, and from one order
 * with long texts. That function and the list of statuses are exported and also feed the scenes of
 * the order details, so a change here shows there too.
 */
import { OrderDetail } from '@/models/OrderDetail'
import { CustomerPlanCard, RefinedAlbumCard } from '@/orders/CustomerPlanCard'
import { OrderListCard } from '@/orders/OrderListCard'
import { photographerCancelReasons, showReasonSheet } from '@/orders/showReasonSheet'
import type { Scene, SceneGroup } from '../Scene'

const nothing = () => {}

/**
 * The status, padded to two digits, ends the order id: '5' gives 202606151432070005 and '12' gives
 * 202606151432070012. Orders of different statuses can thus be told apart by their id.
 */
export const orderIn = (status: string) =>
  OrderDetail.fromJson({
    order_id: `2026061514320700${status.padStart(2, '0')}`,
    status,
    nickname: '林见鹿',
    photo: 'files/seed/face-201.jpg',
    title: '杭州西湖日系胶片写真',
    package_title: '双人半日',
    shoot_hour: '4',
    begin_datetime: '2026-07-04 09:30:00',
    basic_price: '899',
    limit: { provinceName: '浙江省', cityName: '杭州市' },
    imgs: [{ img_url: 'files/seed/photo-017.jpg' }],
    refine_imgs: [{ img_url: 'files/seed/photo-004.jpg' }],
  })

/**
 * Each card takes 356 of the height, so seven statuses need 2492. The status is the React key, so
 * one call must not name it twice.
 */
const plans = (name: string, ...statuses: string[]): Scene => ({
  name,
  height: 356 * statuses.length,
  view: statuses.map((status) => (
    <CustomerPlanCard key={status} order={orderIn(status)} onTap={nothing} onDelete={nothing} />
  )),
})

/**
 * Also decides how many orders the detail scenes show and how tall they are.
 */
export const allSteps = [
  '1',
  '3',
  '4',
  '5',
  '6',
  '8',
  '10',
  '11',
  '12',
  '13',
  '14',
  '15',
  '16',
  '20',
  '31',
  '32',
  '33',
  '34',
]

/**
 * The fields after the spread replace those of the basic order. Both picture lists are empty, so
 * the cards have to do without a cover, and the price has a decimal part.
 */
const longOrder = OrderDetail.fromJson({
  ...orderIn('12'),
  nickname: '米粒妈妈和她的大耳朵小狗',
  title: '把二十六岁、一整个夏天的蝉鸣和那条总也走不完的北山街，都留在西湖边的这组胶片里',
  package_title: '从清晨第一班船拍到晚上的四季漫游',
  limit: { provinceName: '云南省', cityName: '大理白族自治州' },
  basic_price: '12999.5',
  imgs: [],
  refine_imgs: [],
})

/**
 * The list scene reserves one place more than there are statuses, for the long order: 150 * 19 =
 * 2850. The plan cards are split into three scenes by the stage of the order.
 */
export const group: SceneGroup = {
  title: '订单',
  scenes: [
    {
      name: 'OrderListCard',
      height: 150 * (allSteps.length + 1),
      view: [...allSteps.map(orderIn), longOrder].map((each) => (
        <OrderListCard key={each.order_id} order={each} onTap={nothing} />
      )),
    },
    {
      name: 'OrderListCard，聊天和通知中',
      height: 150,
      view: <OrderListCard small order={longOrder} onTap={nothing} />,
    },
    plans('CustomerPlanCard，拍摄前后', '1', '3', '5', '6', '8', '10', '11'),
    plans('CustomerPlanCard，交付以后', '12', '13', '14', '15', '16', '20'),
    plans('CustomerPlanCard，退款', '31', '32', '33', '34'),
    {
      name: 'RefinedAlbumCard',
      height: 260,
      view: (
        <div style={{ display: 'flex', gap: 16, padding: 16 }}>
          <RefinedAlbumCard order={orderIn('13')} width={156} onTap={nothing} />
          <RefinedAlbumCard order={longOrder} width={156} onTap={nothing} />
        </div>
      ),
    },
    {
      name: 'showReasonSheet',
      // This scene has no view of its own, just the sheet that it opens.
      open: () =>
        showReasonSheet({
          title: '拒单原因',
          reasons: photographerCancelReasons,
          tip: 'Tips：拒单会导致在搜索结果里的排名下降，严重影响以后的订单率，建议开通即时预订。',
        }),
    },
  ],
}
