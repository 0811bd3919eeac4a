import { expect, it } from 'vitest'
import { moveOrder } from '../orders/orderMoves.ts'
import type { Order } from '../tables/orders.ts'
import { startTestServer } from '../testing.ts'

/** User 301 has invited customer 302, and 201 photographer 212. Neither of the invited has had a shoot. */
const [friend, host, newcomer, colleague, stranger] = [302, 301, 212, 201, 303].map((end) => `100000${end}`)

it('rewards each invitation once, and takes neither commission nor reward from a direct sale', async () => {
  const { server, visitor } = await startTestServer()
  const { store, relations, ledger } = server
  const model = relations.ordersAsCustomer('100000301').find(({ status }) => status === '5')
  const booking = store.tables.bookings.get(model?.id ?? '')
  if (!model || !booking) throw new Error('No order')
  const people = [friend, host, newcomer, colleague, stranger].map(String)
  const rewards = () => people.map((username) => ledger.holds(`reward ${username}`))
  let count = 0
  /** The rewards that each of them gets when the photos of a shoot are accepted. */
  const receive = (values: Partial<Order>, total = 599_00) => {
    const id = `${model.id}${++count}`
    const parties = { customer: String(friend), photographer: String(newcomer) }
    store.tables.bookings.put({ ...booking, orderId: id })
    store.tables.orders.put({ ...model, ...parties, id, status: '11', total, lastSteps: {}, ...values })
    ledger.move(`payment ${id}-1`, 'outside', `order ${id}`, total)
    const before = rewards()
    moveOrder(server, id, '13', 'clock')
    return rewards().map((amount, place) => amount - (before[place] ?? 0))
  }
  expect(receive({ activity: '2' }, 500_00)).toEqual([0, 0, 0, 0, 0])
  expect(ledger.holds(`balance ${newcomer}`)).toBe(500_00)
  // Who invited the customer has also shared the series.
  expect(receive({ activity: '4', sharer: String(host) })).toEqual([17_97, 17_97, 100_00, 100_00, 0])
  expect(receive({ activity: '0' })).toEqual([0, 0, 0, 0, 0])
  expect(receive({ activity: '3', sharer: String(stranger) })).toEqual([17_97, 0, 0, 0, 17_97])
  expect(receive({ activity: '4', sharer: String(stranger) })).toEqual([0, 0, 0, 0, 17_97])
  expect(receive({ activity: '4', sharer: String(host) })).toEqual([0, 17_97, 0, 0, 0])

  // The list of invitations shows the order that earned the reward.
  await visitor.login(String(host))
  const { data: invited } = await visitor.get('/activity/join_activity_v1/', { activity_type: '0' })
  const record = invited.consumer_list.find(({ username }: { username: string }) => username === friend)
  expect(record).toMatchObject({ order_money: '599.00', share_money: '17.97', attended: true })

  await visitor.login(String(newcomer))
  const { data: sales } = await visitor.get('/activity/a2_free_charges/')
  expect(sales).toMatchObject({ fc_order_cnt: '1', fc_order_total_price: '500.00' })
  const { data: bills } = await visitor.get('/activity/a2_fc_detail/')
  expect(bills).toMatchObject([{ cash_in_money: '435.00', credited_money: '500.00' }])
  const { data: own } = await visitor.get('/activity/join_activity_v1/', { activity_type: '1' })
  expect(own).toMatchObject({ camerist_ac_over: true, money_cnt: '3495.00', total_bill_cnt: '100.00' })
})
