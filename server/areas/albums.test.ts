import { expect, it } from 'vitest'
import { Answer } from '../../src/agreed/answers.ts'
import { OrderStatus } from '../../src/agreed/OrderStatus.ts'
import { startTestServer, Visitor } from '../testing.ts'

it('gives albums in pages with all of their photos, and all at once to phones that only ask for covers', async () => {
  const { address } = await startTestServer()
  const photographer = new Visitor(address)
  await photographer.login('100000201')
  const albums = async (window = {}) => (await photographer.get('/orders/total_album/', window)).data
  const photoCounts = (list: { refines: object[] }[]) => list.map(({ refines }) => refines.length)
  const all = await albums()
  const page = await albums({ range_begin: 0, range_end: 0 })
  expect(new Set(photoCounts(all))).toEqual(new Set([1]))
  expect(Math.min(...photoCounts(page))).toBeGreaterThan(1)
  expect(page.map(({ order_id }: { order_id: string }) => order_id)).toEqual(
    all.slice(0, 20).map(({ order_id }: { order_id: string }) => order_id),
  )
})

it('lets a photographer publish photos only after the customer has accepted them', async () => {
  const { server, signIn } = await startTestServer()
  const [photographer, customer] = [await signIn('100000201'), await signIn('100000301')]
  const order = server.relations
    .ordersAsCustomer('100000301')
    .find((one) => one.status === OrderStatus.toReceive && one.photographer === '100000201')
  const order_id = order?.id ?? ''
  const publish = async () => {
    const { data } = await photographer.get('/orders/total_album/', { range_begin: '0', range_end: '0' })
    const album = data.find((one: { order_id: string }) => one.order_id === order_id)
    const piece = { order_id, title: '西湖', text: '', imgs: [album.refines[0].img_url] }
    return [album.allow_camerist_share, (await photographer.post('/works/up_guest_works/', piece)).ret]
  }
  expect(await publish()).toEqual(['1', Answer.notAllowed])
  await customer.post('/orders/confirm_refine_signal/', { order_id })
  expect(await publish()).toEqual(['0', '90'])
})
