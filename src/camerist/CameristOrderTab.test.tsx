/*
 * Checks which tab the photographer's orders begin with, and that `openOrderTab` works before the
 * component is rendered as well as while it is shown.
 */
import { expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { startTestPage } from '@/core/startTestPage'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { openOrderTab } from '@/orders/openOrderTab'
import { CameristOrderTab } from './CameristOrderTab'

vi.mock('@/net/ApiClient', { spy: true })

const isChosen = (name: string) => expect.element(page.getByRole('tab', { name, selected: true })).toBeVisible()

it('begins with the deliveries if `openOrderTab` has asked for them, and with the schedule at the next start', async () => {
  vi.mocked(ApiClient.get).mockResolvedValue(new ApiResponse('90', { data: { orders_info_list: [] } }))
  startTestPage()
  // Called before the render, so the request has to wait for the component.
  openOrderTab(1)
  const { unmount } = await render(<CameristOrderTab active />)
  await isChosen('云选片')
  openOrderTab(0)
  await isChosen('拍摄日程')
  openOrderTab(1)
  await isChosen('云选片')
  await unmount()
  // No new request here: the last one was used up, so a fresh start falls back to the schedule.
  await render(<CameristOrderTab active />)
  await isChosen('拍摄日程')
})
