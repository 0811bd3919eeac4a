import { rowOf } from '@/agreed/codes'
import { type AnyStatuses, anyStatus, callingToAct } from '@/agreed/OrderStatus'
import { AppGlobals } from '@/models/AppGlobals'
import { NoticeMessageRecord } from './database/NoticeMessageRecord'

/** The sentence for each status of an order, before and after the title. */
const sentences: AnyStatuses<readonly [before: string, after: string]> = {
  toPay: ['，你有一个待支付订单 [', ']'],
  toConfirm: ['，你有一个待确认订单 [', ']'],
  turnedDown: ['，套餐 [', ']，摄影师已拒单，订单金额将原路返还到原账户'],
  toShoot: ['，订单 [', '] 已进入待拍摄状态'],
  toDeliver: ['，订单 [', '] 已进入待发片状态'],
  toRecommend: ['，订单 [', '] 等待摄影师上传原片推荐精修片'],
  toChoose: ['，订单 [', '] 摄影师已上传完原片和推荐精修，请点击进入选片吧!'],
  toPayForMore: ['，订单 [', '] 追加精修，待支付'],
  toRefine: ['，订单 [', '] 已进入待精修状态，请点击进入精修吧!'],
  toReceive: ['，订单 [', '] 摄影师已发送精修，请点击确认收片吧!'],
  deliveredElsewhere: ['，订单 [', '] 摄影师已发送精修，请点击确认收片吧!'],
  toRate: ['，订单 [', '] 客户已确认收片，请点击进入评价吧!'],
  ratedByCustomer: ['，订单 [', '] 客户已评价，请点击进入评价吧!'],
  ratedByPhotographer: ['，订单 [', '] 摄影师已评价，请点击进入评价吧!'],
  ratedByBoth: ['，订单 [', '] 已互评'],
  calledOff: ['，订单 [', '] 已过期'],
  cancelAsked: ['，订单 [', '] 用户申请取消订单'],
  refundAsked: ['，订单 [', '] 用户申请取消订单'],
  paidBack: ['，订单 [', '] 已退款成功'],
  refundRefused: ['，订单 [', '] 摄影师拒绝取消订单，拒绝退款'],
  appealed: ['，订单 [', '] 申诉中'],
  appealWon: ['，订单 [', '] 申诉成功'],
  appealLost: ['，订单 [', '] 申诉失败'],
}

interface OrderCard {
  order_id?: string
  title?: string
  status?: string
}

function contentFor(status: string, title = ''): string | undefined {
  const sentence = rowOf(anyStatus, sentences, status)
  return sentence && `Dear ${AppGlobals.currentUser?.nickname ?? ''}${sentence.join(title)}`
}

/** The notice that goes with an order card. `img` is the avatar of the other side. */
export function buildOrderNotice({ order_id, title, status = '' }: OrderCard, img: unknown): NoticeMessageRecord {
  return NoticeMessageRecord.fromJson({
    // Orders that wait for the user have a list of their own.
    ctrl: callingToAct.includes(status) ? 'order_op' : 'order',
    data: { type: status, order_id, img, title, content: contentFor(status, title) },
  })
}
