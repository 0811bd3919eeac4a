/*
 * Opens cards against a mocked server answer and looks at the navigator's page stack afterwards.
 * The card's status and the answer's are set separately, since `openOrderCard` compares them to
 * choose between a step's page and the order's main page.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { navigator } from '@/core/navigator'
import { startTestPage } from '@/core/startTestPage'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { openOrderCard } from './openOrderCard'

/**
 * Skips the bottom page of the stack, which was there before a card was opened.
 */
const opened = () => navigator.pages.slice(1).map(({ name, arguments: { customer } }) => [name, customer])

beforeEach(() => startTestPage())

it.each([
  ['13', '301', true],
  ['14', '201', false],
  ['15', '301', true],
])('opens the evaluation for each side: status %s, user %s', async (status, username, customer) => {
  vi.spyOn(ApiClient, 'currentUsername').mockReturnValue(username)
  vi.spyOn(ApiClient, 'get').mockResolvedValue(new ApiResponse('90', { data: { camerist_id: '201', status } }))
  expect(await openOrderCard('o1', status)).toBe(true)
  expect(opened()).toEqual([['/evaluationPage', customer]])
})

const [upload, detail] = ['/cameramanAddPhotoPage', '/customerPlanDetailPage']

// In the row with step 6 and status 8, the chat card opens the upload, as the photographer can
// still add unedited photos. With `leadsOn`, step 6 gives way to `dueUpload`, which wants status
// 6, so 8 ends on the main page.
it.each([
  { step: '5', status: '6', username: '201', inChat: detail, inReminders: upload },
  { step: '5', status: '6', username: '301', inChat: detail, inReminders: detail },
  { step: '6', status: '6', username: '201', inChat: upload, inReminders: upload },
  { step: '6', status: '8', username: '201', inChat: upload, inReminders: detail },
  { step: '6', status: '13', username: '201', inChat: detail, inReminders: detail },
  { step: '8', status: '6', username: '201', inChat: detail, inReminders: detail },
])('opens from a card of status $step, when the order is in $status, for user $username', async (row) => {
  const { step, status, username, inChat, inReminders } = row
  vi.spyOn(ApiClient, 'currentUsername').mockReturnValue(username)
  vi.spyOn(ApiClient, 'get').mockResolvedValue(new ApiResponse('90', { data: { camerist_id: '201', status } }))
  await openOrderCard('o1', step)
  expect(navigator.top?.settings.name).toBe(inChat)
  // Begins a new stack, or the page of the first call could pass for that of the second.
  startTestPage()
  await openOrderCard('o1', step, { leadsOn: true })
  expect(navigator.top?.settings.name).toBe(inReminders)
})

it('opens one page for two quick taps, and after taps on two cards only that of the last one', async () => {
  const get = vi.spyOn(ApiClient, 'get')
  // Sends the request's parameters back as the order, so each card gets an order with its own id.
  get.mockImplementation(async (_, params) => new ApiResponse('90', { data: { ...params, status: '3' } }))
  // Both taps have the key `order o1`, and the second is dropped. The next two keys differ, and
  // there the earlier tap gives way.
  expect(await Promise.all([openOrderCard('o1', '3'), openOrderCard('o1', '3')])).toEqual([true, false])
  expect(opened()).toHaveLength(1)
  expect(await Promise.all([openOrderCard('o2', '3'), openOrderCard('o3', '3')])).toEqual([false, true])
  expect(navigator.top?.settings.arguments.order).toMatchObject({ order_id: 'o3' })
  expect(opened()).toHaveLength(2)
})
