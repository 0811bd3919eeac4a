/*
 * Runs the app's upload queue against a test server, with the customer signed in as a second
 * visitor who sees what was delivered. Each test hooks into the server's answers through
 * `interfere` to cancel, cut or overtake a call at an exact moment, then waits for what the queue
 * tells.
 */
import { expect, it, vi } from 'vitest'
import { photo, startTestQueue } from '@/media/upload/startTestQueue'
import type { UploadImageTask } from '@/media/upload/UploadImageTask'

async function start(status: string) {
  // Fails early if the test data has no order of this customer and photographer in the wanted
  // status.
  const started = await startTestQueue()
  const order = started.server.store.tables.orders
    .all()
    .find((one) => one.status === status && one.customer === '100000301' && one.photographer === '100000201')
  if (!order) throw new Error(`No order in ${status}`)
  const customer = new (await import('@server/testing')).Visitor(started.visitor.address)
  await customer.login('100000301')
  return { ...started, order_id: order.id, customer }
}
const photos = (...names: string[]) => names.map(photo)

it('delivers the photos of a finished upload, and none of one that was cancelled before', async () => {
  const { server, openApp, customer, order_id } = await start('6')
  const { queue, told } = openApp()
  const request = { taskType: 'uploadRaw', finishParams: order_id } as const
  let sent = 0
  server.interfere = async (_call, answer) => {
    const result = await answer()
    // Removes the upload after the server has handled the fourth call but before the app gets its
    // answer, so some of the work is already done when it is cancelled.
    if (++sent === 4) await queue.removeTask(queue.tasks[0] as UploadImageTask)
    return result
  }
  await queue.addTask({ ...request, sourceItems: photos('a', 'b', 'c', 'd', 'e', 'f') })
  await vi.waitFor(() => expect(told('delete')).toHaveLength(1))

  let lost = 0
  server.interfere = async (call, answer) => {
    const result = await answer()
    // The server has already carried out this call when its connection is cut, so the app must
    // send it again. Only the first such call is cut.
    if (call.request.url === '/orders/recommend_refine/' && lost++ === 0) call.request.raw.socket.destroy()
    return result
  }
  await queue.addTask({ ...request, sourceItems: photos('c', 'x') })
  await vi.waitFor(() => expect(told('finish')).toHaveLength(1))
  const { data } = await customer.get('/orders/customer_choose_refine/', { order_id })
  // One call that was cut and one repeat.
  expect(lost).toBe(2)
  // Photo c was in both uploads and the signal arrived twice, yet it is listed once, and nothing
  // else of the cancelled upload appears.
  expect(data.other_negative_infos.map(({ name }: { name: string }) => name)).toEqual(['c', 'x'])
})

it('adds no photos after the customer has confirmed the order, and tells why', async () => {
  const { server, openApp, customer, order_id } = await start('11')
  const { queue, told } = openApp()
  const delivered = async () => (await customer.get('/orders/upload_refine/', { order_id })).data
  const before = await delivered()
  server.interfere = async (call, answer) => {
    if (call.request.url === '/orders/accomplish_upload_refine_signal/') {
      // Hooks in once only: otherwise the upload for the next order would make the customer
      // confirm again.
      server.interfere = undefined
      // Awaited before the app's own signal is answered, so the order is already confirmed when
      // the server handles that signal.
      await customer.post('/orders/confirm_refine_signal/', { order_id })
    }
    return answer()
  }
  const late = { taskType: 'uploadTruing', finishParams: order_id, sourceItems: photos('late') } as const
  await queue.addTask({ ...late, form: { title: '小鱼 双人半日' } })
  await vi.waitFor(() => expect(told('error')).toHaveLength(1))
  // The title of the form comes first, which tells the photographer which order is meant.
  const reason = '小鱼 双人半日：客户已确认收片，无法再添加'
  expect(queue.tasks[0]?.fault).toMatchObject({ kind: 'refused', isFinal: true, reason })
  expect(await delivered()).toEqual(before)

  // The refused upload does not block those of other orders.
  const next = server.store.tables.orders.all().find((one) => one.status === '10' && one.photographer === '100000201')
  await queue.addTask({ ...late, finishParams: next?.id ?? '' })
  await vi.waitFor(() => expect(told('finish')).toHaveLength(1))
})
