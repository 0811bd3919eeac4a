import sharp from 'sharp'
import { expect, it } from 'vitest'
import { OrderStatus } from '../../src/agreed/OrderStatus.ts'
import { RefundReason } from '../../src/agreed/refundReasons.ts'
import { hour, minute } from '../clock.ts'
import type { Order } from '../tables/orders.ts'
import { startTestServer, type Visitor } from '../testing.ts'

const { toConfirm, toShoot, toDeliver, calledOff, refundRefused, paidBack } = OrderStatus

/**
 * Steps of the two sides, with their hours before and after the shoot begins, and the steps that the clock then takes. The shoot lasts
 * two hours, and is so near that the customer gets nothing back for a change of mind.
 */
const histories: [steps: string, outcome: string][] = [
  // Cancelled before it begins: a photographer who waits, or refuses a refund that is due, gains nothing.
  ['-40 weather', '-16 paid back 100%'],
  ['-5 weather', '0 paid back 100%'],
  ['-40 weather, -39 refuses', '-15 paid back 100%'],
  ['-5 weather, -4 refuses', '0 paid back 100%'],
  ['-5 weather, 0 refuses', '0 paid back 100%'],
  ['-40 weather, -39 refuses, -30 appeals', '-15 paid back 100%'],
  ['-5 weather, -4 refuses, -3 appeals', '0 paid back 100%'],
  // If no refund is due, the shoot stands again at once after a refusal, and the customer may cancel for a better reason.
  ['-5 changedMind', '0 paid back 0%'],
  ['-40 changedMind, -39 refuses', '-39 to shoot, 2 to deliver'],
  ['-5 changedMind, -4 refuses, -3 weather', '-4 to shoot, 0 paid back 100%'],
  ['-40 changedMind, -39 refuses, -5 weather, -4 refuses', '-39 to shoot, 0 paid back 100%'],
  // Cancelled during the shoot: the customer needs a proof, and has to appeal.
  ['0 weather', '24 paid back 0%'],
  ['1 weather, 1.5 refuses', '25.5 to deliver'],
  ['1 illness', '25 paid back 100%'],
  ['1 illness, 1.5 refuses', '25.5 to deliver'],
  ['1 illness, 1.5 refuses, 3 appeals', '25.5 paid back 100%'],
  // Accepted late: the customer can cancel for two hours, but not during the shoot.
  ['-30 pays', '-6 called off'],
  ['-10 pays', '-2 called off'],
  ['-1.5 pays', '0 called off'],
  ['-10 pays, -2.5 accepts, -1 changedMind, -0.5 refuses', '0 paid back 100%'],
  ['-1.5 pays, -1 accepts, 0.5 changedMind', '24.5 paid back 0%'],
]

const outcomes: { readonly [status: string]: string } = {
  [toShoot]: 'to shoot',
  [toDeliver]: 'to deliver',
  [calledOff]: 'called off',
  [paidBack]: 'paid back',
}

it('decides each refund by the rules, and by the beginning of the shoot', async () => {
  const { server, signIn } = await startTestServer()
  const { clock, ledger } = server
  const { orders, bookings, trades, providerTrades } = server.store.tables
  const model = server.relations.ordersAsCustomer('100000301').find(({ status }) => status === toShoot) as Order
  const booking = bookings.get(model.id)
  const people = { customer: await signIn(model.customer), photographer: await signIn(model.photographer) }
  const beginsAt = clock.now() + 41 * hour

  const plays = histories.map(([steps], index) => {
    const id = `2020010100000000${10 + index}`
    orders.put({ ...model, id, beginsAt, endsAt: beginsAt + 2 * hour, settledAt: 0, lastSteps: {} })
    if (booking) bookings.put({ ...booking, orderId: id })
    const trade = { id: `${id}-1`, mode: 'p001', amount: model.total } as const
    trades.put({ ...trade, orderId: id, state: 'paid' })
    providerTrades.put({ ...trade, subject: '', state: 'paid', repaid: {} })
    ledger.move(`payment ${id}-1`, 'outside', `order ${id}`, model.total)
    return { id, steps: steps.split(', ').map((step) => step.split(' ')), log: [] as string[] }
  })

  const picture = sharp({ create: { width: 9, height: 9, channels: 3, background: 'red' } }).jpeg()
  const proof = new Blob([new Uint8Array(await picture.toBuffer())])
  async function prove(id: string) {
    const body = new FormData()
    body.append('order_id', id)
    body.append('image', proof, 'proof.jpg')
    await people.customer.fetch('/orders/refunding_order_imgs/', { method: 'POST', body })
  }
  const send = async (who: Visitor, path: string, order_id: string, fields: object) =>
    expect(await who.post(path, { order_id, ...fields })).toMatchObject({ ret: '90' })

  async function take(step: string, id: string) {
    const { customer, photographer } = people
    if (step === 'pays') {
      orders.put({ ...(orders.get(id) as Order), status: toConfirm, changedAt: clock.now() })
    } else if (step === 'accepts') await send(photographer, '/orders/camerist_receive_order/', id, { status: toShoot })
    else if (step === 'refuses') await send(photographer, '/orders/refunded_order/', id, { status: refundRefused })
    else if (step === 'appeals') await send(customer, '/orders/appeal/', id, { appeal_text: '请退款' })
    else {
      if (step === 'illness') await prove(id)
      const refund_choose = RefundReason[step as keyof typeof RefundReason]
      await send(customer, '/orders/refunding_order/', id, { refund_choose })
    }
  }

  for (let time = -40; time <= 30; time += 0.5) {
    clock.advance(beginsAt + time * hour - clock.now())
    for (const { id, steps } of plays) {
      for (const [at, step = ''] of steps) if (Number(at) === time) await take(step, id)
    }
    const before = plays.map(({ id }) => orders.get(id)?.status)
    // The minute job runs some time after the deadline.
    clock.advance(minute / 2)
    await server.runMinuteJobs()
    plays.forEach(({ id, log }, index) => {
      const { status, refund, total } = orders.get(id) as Order
      if (status === before[index]) return
      const share = status === paidBack ? ` ${((refund?.amount ?? 0) / total) * 100}%` : ''
      log.push(`${time} ${outcomes[status]}${share}`)
    })
  }
  expect(plays.map(({ log }, index) => [histories[index]?.[0], log.join(', ')])).toEqual(histories)
})
