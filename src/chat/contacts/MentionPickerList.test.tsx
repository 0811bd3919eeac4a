/*
 * Runs the mention picker in a browser against a mocked `ApiClient.get` and checks what the page
 * closes with. `open` pushes the route and renders the page by itself, so that the list given to
 * `navigator.pop` reaches the `closed` spy.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { startTestPage } from '@/core/startTestPage'
import { StaffCandidate } from '@/models/StaffCandidate'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { MentionPickerList } from './MentionPickerList'

// With `spy`, the module keeps its real code, so `ApiResponse` still works. Only `get` is
// replaced, before each test.
vi.mock('@/net/ApiClient', { spy: true })

/**
 * Two users share a nickname and differ in `username` alone. The third has a `can_at` that the
 * picker refuses.
 */
const followed = [
  { username: '1', nickname: '方圆', can_at: '1' },
  { username: '2', nickname: '方圆', can_at: '1' },
  { username: '3', nickname: '程小北', can_at: '0' },
]

async function open(list: StaffCandidate[]) {
  const closed = vi.fn()
  // Not awaited, because this promise settles only when the page closes.
  navigator.push(RouteTable.customerFriendPage, { list }).then(closed)
  await render(<MentionPickerList list={list} />)
  return closed
}
const save = page.getByRole('button', { name: '保存' })

beforeEach(() => {
  startTestPage()
  // The first window begins at 0, which is falsy, and gets the three users. Later windows get an
  // empty list.
  vi.mocked(ApiClient.get).mockImplementation(
    async (_, query) => new ApiResponse('90', { data: (query as { range_begin: number }).range_begin ? [] : followed }),
  )
})

it('takes two users with the same name, and none who does not want to be mentioned', async () => {
  const closed = await open([])
  await save.click()
  await expect.element(page.getByRole('alert')).toHaveTextContent('请选择要@的好友')
  // The exact name leaves out the button 移除方圆, which appears above the list after the first tap.
  for (const place of [0, 1]) await page.getByRole('button', { name: '方圆', exact: true }).nth(place).click()
  await page.getByRole('button', { name: '程小北' }).click()
  await expect.element(page.getByRole('alert')).toHaveTextContent('对方已开启@权限')
  await save.click()
  await vi.waitFor(() => expect(closed).toHaveBeenCalled())
  expect(closed.mock.lastCall?.[0].map(({ username }: StaffCandidate) => username)).toEqual(['1', '2'])
})

it('lets the last mention be removed', async () => {
  // One earlier mention lets an empty choice be saved: 0 chosen + 1 earlier is above 0.
  const closed = await open([StaffCandidate.of({ username: '1', nickname: '方圆' })])
  await page.getByRole('button', { name: '移除方圆' }).click()
  await expect.element(page.getByText('未添加（请选择需要@的用户）')).toBeVisible()
  await save.click()
  await vi.waitFor(() => expect(closed).toHaveBeenCalledWith([]))
})
