/*
 * Runs the search page in a browser with the location and the server replaced by mocks. One test
 * leaves the location open forever, the other answers it late, so both show that the remaining
 * suggestions do not depend on it.
 */
import { expect, it, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { navigator } from '@/core/navigator'
import { startTestPage } from '@/core/startTestPage'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { LocationChannel } from '@/platform/map/LocationChannel'
import type { PoiLocation } from '@/platform/map/LocationResult'
import { addSearchRecord, SearchHistoryStore } from './SearchHistoryStore'
import { SearchInputPage } from './SearchInputPage'

it('offers recent searches before the location is known, clears only these, and returns the hint if nothing is typed', async () => {
  // This promise never settles, like a permission question that nobody answers.
  vi.spyOn(LocationChannel, 'currentLocation').mockReturnValue(new Promise(() => {}))
  vi.spyOn(ApiClient, 'get').mockResolvedValue(new ApiResponse('90', { data: ['毕业照', 5] }))
  const close = vi.spyOn(navigator, 'pop')
  startTestPage()
  // Must come before the render, because the page reads the recent searches once, for its initial
  // state.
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
  // The calls stand in the order of the clicks. Clearing adds none, and Enter in the empty field
  // returns the hint.
  expect(close.mock.calls).toEqual([['西湖'], ['毕业照'], ['文艺写真']])
})

it('adds photographers below the other suggestions if the location comes late', async () => {
  let tellPlace = (_: PoiLocation) => {}
  const place = new Promise<PoiLocation>((resolve) => {
    // The executor runs at once, so `tellPlace` is the real resolver before the page is rendered.
    tellPlace = resolve
  })
  vi.spyOn(LocationChannel, 'currentLocation').mockReturnValue(place)
  vi.spyOn(ApiClient, 'get').mockImplementation(async (path) => {
    return new ApiResponse('90', {
      data: path === '/search/hotsearch/' ? ['毕业照'] : [{ nickname: '林见鹿', style: [] }],
    })
  })
  startTestPage()
  SearchHistoryStore.clearSearches()
  const screen = await render(<SearchInputPage />)
  // Waiting for the popular word first makes the location late; told earlier, the photographers
  // might come first.
  await expect.element(screen.getByRole('button', { name: '毕业照' })).toBeVisible()
  tellPlace({ latitude: 30.26, longitude: 120.15, citycode: '330100' })
  await expect.element(screen.getByRole('button', { name: '林见鹿' })).toBeVisible()
  const titles = screen.getByRole('heading').elements()
  // 最近搜索 is there although the history was cleared, since its section is drawn even without words.
  expect(titles.map(({ textContent }) => textContent)).toEqual(['最近搜索', '热门搜索', '周边热门摄影师'])
})
