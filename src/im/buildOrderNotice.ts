import { callingToAct, type EachStatus } from '@/agreed/OrderStatus'
import { AppGlobals } from '@/models/AppGlobals'
import { NoticeMessageRecord } from './database/NoticeMessageRecord'

/** What each status of an order says, around its title. */
const sentences: EachStatus<readonly [before: string, after: string] | ''> = {
  1: ['，你有一个待支付订单 [', ']'],
  2: '',
  3: ['，你有一个待确认订单 [', ']'],
  4: ['，套餐 [', ']，摄影师已拒单，订单金额将原路返还到原账户'],
  5: ['，订单 [', '] 已进入待拍摄状态'],
  6: ['，订单 [', '] 已进入待发片状态'],
  7: ['，订单 [', '] 等待摄影师上传原片推荐精修片'],
  8: ['，订单 [', '] 摄影师已上传完原片和推荐精修，请点击进入选片吧!'],
  9: ['，订单 [', '] 追加精修，待支付'],
  10: ['，订单 [', '] 已进入待精修状态，请点击进入精修吧!'],
  11: ['，订单 [', '] 摄影师已发送精修，请点击确认收片吧!'],
  12: ['，订单 [', '] 摄影师已发送精修，请点击确认收片吧!'],
  13: ['，订单 [', '] 客户已确认收片，请点击进入评价吧!'],
  14: ['，订单 [', '] 客户已评价，请点击进入评价吧!'],
  15: ['，订单 [', '] 摄影师已评价，请点击进入评价吧!'],
  16: ['，订单 [', '] 已互评'],
  20: ['，订单 [', '] 已过期'],
  30: ['，订单 [', '] 用户申请取消订单'],
  31: ['，订单 [', '] 用户申请取消订单'],
  32: ['，订单 [', '] 已退款成功'],
  33: ['，订单 [', '] 摄影师拒绝取消订单，拒绝退款'],
  34: ['，订单 [', '] 申诉中'],
  35: ['，订单 [', '] 申诉成功'],
  36: ['，订单 [', '] 申诉失败'],
}

interface OrderCard {
  order_id?: string
  title?: string
  status?: string
}

function contentFor(status: string, title = ''): string | undefined {
  const sentence = sentences[status]
  return sentence && `Dear ${AppGlobals.currentUser?.nickname ?? ''}${sentence.join(title)}`
}

/** The notice that goes with an order card. `img` is the face of the other side. */
export function buildOrderNotice({ order_id, title, status = '' }: OrderCard, img: unknown): NoticeMessageRecord {
  return NoticeMessageRecord.fromJson({
    // What calls to act has a list of its own.
    ctrl: callingToAct.includes(status) ? 'order_op' : 'order',
    data: { type: status, order_id, img, title, content: contentFor(status, title) },
  })
}
