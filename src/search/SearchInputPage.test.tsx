import { expect, it, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { navigator } from '@/core/navigator'
import { startTestPage } from '@/core/startTestPage'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { LocationChannel } from '@/platform/map/LocationChannel'
import { addSearchRecord } from './SearchHistoryStore'
import { SearchInputPage } from './SearchInputPage'

it('offers the own words while the phone still looks for its place, forgets them alone, and takes the hint for an answer', async () => {
  vi.spyOn(LocationChannel, 'currentLocation').mockReturnValue(new Promise(() => {}))
  vi.spyOn(ApiClient, 'get').mockResolvedValue(new ApiResponse('90', { data: ['毕业照', 5] }))
  const close = vi.spyOn(navigator, 'pop')
  startTestPage()
  addSearchRecord('西湖')
  const screen = await render(<SearchInputPage hint_text="文艺写真" />)
  const button = (name: string) => screen.getByRole('button', { name })

  await button('西湖').click()
  await button('毕业照').click()
  await button('清空最近搜索').click()
  await expect.element(button('西湖')).not.toBeInTheDocument()
  await expect.element(button('毕业照')).toBeVisible()
  await screen.getByRole('searchbox').click()
  await userEvent.keyboard('{Enter}')
  expect(close.mock.calls).toEqual([['西湖'], ['毕业照'], ['文艺写真']])
})
