import { Answer } from '../../src/agreed/answers.ts'
import { BookingSource } from '../../src/agreed/BookingSource.ts'
import { campaigns } from '../../src/agreed/campaigns.ts'
import { received } from '../../src/agreed/OrderStatus.ts'
import { payModes } from '../../src/agreed/payModes.ts'
import { Refusal } from '../call.ts'
import { timeText } from '../clock.ts'
import type { LocalServer } from '../LocalServer.ts'
import { moneyText } from '../money/moneyTexts.ts'
import { firstReceived, rewardedOrder, rewardOf } from '../money/rewards.ts'
import { commissionOf } from '../orders/orderPrice.ts'
import { incomeRecord } from '../records/billRecord.ts'
import type { Order } from '../tables/orders.ts'
import type { Account } from '../tables/people.ts'

const sumOf = (orders: readonly Order[]) => orders.reduce((sum, { total }) => sum + total, 0)
const isReceived = ({ status }: Order) => received.includes(status)

/** Invitations, direct sale, and what they earn. */
export function activityArea(server: LocalServer) {
  const { accounts, relations, ledger, withdrawals, smsCodes, store } = server

  server.on('POST', '/activity/register_code_v1/', 'user', (call) => {
    if (!accounts.acceptInvitation(call.me, call.text('invite_code')))
      throw new Refusal(Answer.notAllowed, '邀请码无效')
  })

  server.on('GET', '/activity/join_activity_v1/', 'user', (call) => {
    const { me, params } = call
    const { username } = me
    const { customerCode, photographerCode } = accounts.withCodes(me)
    const ofPhotographers = String(params.activity_type) === campaigns.photographers
    const hasReachedGoal = rewardOf(server, `photographer ${username}`, username) > 0
    const sold = hasReachedGoal ? relations.ordersAsPhotographer(username).filter(isReceived) : []
    return {
      my_camerist_code: photographerCode,
      my_consumer_code: customerCode,
      cover: `files/seed/invite-${ofPhotographers ? '2' : '1'}.jpg`,
      num: ofPhotographers ? campaigns.photographers : campaigns.friends,
      total_bill_cnt: moneyText(ledger.holds(`reward ${username}`)),
      ...{ wechat_no: '', alipay_no: withdrawals.accountOf(username, 'reward'), other_no: '' },
      camerist_ac_over: hasReachedGoal,
      money_cnt: moneyText(sumOf(sold)),
      camerist_list: accounts
        .invitedWith(photographerCode)
        .filter(({ isPhotographer }) => isPhotographer)
        .map((guest) => {
          const orders = relations.ordersAsPhotographer(guest.username).filter(isReceived)
          const since = { register_success_tm: timeText(guest.certifiedAt ?? guest.createdAt) }
          const earned = rewardOf(server, `photographer ${guest.username}`, username)
          return { ...guestRecord(guest, firstReceived(server, orders), earned), ...since }
        }),
      consumer_list: accounts.invitedWith(customerCode).map((guest) => {
        const orders = relations.ordersAsCustomer(guest.username).filter(isReceived)
        const since = { register_tm: timeText(guest.createdAt) }
        const earned = rewardOf(server, `friend ${guest.username}`, username)
        return { ...guestRecord(guest, rewardedOrder(server, orders), earned), ...since }
      }),
    }
  })

  const guestRecord = ({ username, nickname, photo }: Account, order: Order | undefined, earned: number) => ({
    ...{ username, nickname, photo, photo_url: photo },
    order_money: moneyText(order?.total ?? 0),
    share_money: moneyText(earned),
    attended: order !== undefined,
  })

  /** Paid direct sales with their income bills, latest first. */
  const directSales = (username: string) =>
    ledger
      .income(`balance ${username}`)
      .toReversed()
      .flatMap((transfer) => {
        const bill = incomeRecord(server, transfer)
        const order = store.tables.orders.get(bill?.order_id ?? '')
        return bill?.bill_title === '服务套餐' && order?.activity === BookingSource.directSale ? { bill, order } : []
      })

  server.on('GET', '/activity/a2_free_charges/', 'photographer', ({ me }) => {
    const orders = directSales(me.username).map(({ order }) => order)
    return {
      fc_order_cnt: String(orders.length),
      fc_order_total_price: orders.length > 0 ? moneyText(sumOf(orders)) : '0',
      my_code: accounts.withCodes(me).photographerCode,
      cover: 'files/seed/direct-sale.jpg',
      num: campaigns.directSale,
    }
  })

  /** Direct sales pay no commission. `cash_in_money` is what would have come in with it, so that the list shows the saving. */
  server.on('GET', '/activity/a2_fc_detail/', 'photographer', ({ me }) =>
    directSales(me.username).map(({ bill, order }) => {
      const commission = commissionOf({ ...order, activity: BookingSource.none })
      return { ...bill, cash_in_money: moneyText(order.total - commission), credited_money: bill.cash_in_money }
    }),
  )

  server.on('POST', '/activity/bind_pickup_card/', 'user', (call) => {
    if (call.text('pickup_type') !== payModes.alipay) throw new Refusal(Answer.unfit, '暂只支持提现到支付宝')
    server.lateRequests.refuse(call, 'reward account')
    withdrawals.bind({ username: call.me.username, purse: 'reward', account: call.text('pickup_card') })
  })

  server.on('DELETE', '/activity/bind_pickup_card/', 'user', (call) => {
    server.lateRequests.refuse(call, 'reward account')
    withdrawals.unbind(call.me.username, 'reward')
  })

  server.on('GET', '/activity/ac_pickup_money_v1/', 'user', ({ me }) => {
    const account = withdrawals.accountOf(me.username, 'reward')
    return { pickup_card: account, pickup_type: account && payModes.alipay, real_name: '', mobile: me.mobile }
  })

  /** Withdraws the whole reward to the bound account. An amount or account in the request is ignored. */
  server.on('POST', '/activity/ac_pickup_money_v1/', 'user', (call) => {
    const { username, mobile } = call.me
    const code = call.text('sms_code')
    const all = ledger.holds(`reward ${username}`)
    withdrawals.ask(username, 'reward', all, () => smsCodes.use(call, mobile, 'withdrawal', code))
  })
}
