/*
 * Runs the ranking page in a real page stack against a mocked server, first for all categories and
 * then for one. It covers how the signed-in user's own entry is merged with the ranked ones, and
 * which photographers are left out.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { navigator, PageRouteType } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AppGlobals } from '@/models/AppGlobals'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { PreferencesStore } from '@/storage/PreferencesStore'
import { PageStack } from '@/ui/visual/AppPageRoute'
import { CameristRankPage } from './CameristRankPage'

const ranked = (username: string, rank_num: number) => ({
  ...{ username, nickname: username, rank_num, hot_cnt: '12345' },
  imgs: [{ img_url: 'a.jpg', width: '4', height: '3' }],
})
/** Only the signed-in user is shown without pictures. */
const bare = (username: string) => ({ username, nickname: username, imgs: '' })

beforeEach(() => {
  AppGlobals.currentUser = UserProfile.of({ username: '我' })
  // Puts one category into the stored settings, so that the menu has something to choose besides
  // all categories.
  PreferencesStore.putJson('SERIES_SETTINGS', { category: { name: '类目', data: { 1008: '宠物' } } })
  vi.spyOn(ApiClient, 'get').mockImplementation(async (_, query) => {
    const { category, range_begin } = query as { category?: string; range_begin: number }
    // Later pages are empty, which ends the list after the first.
    if (range_begin > 0) return new ApiResponse('90', { data: [] })
    // Without a category, 我 comes both in my_rank and at rank 2, and 没拍的 has no pictures. One row
    // for 我 and one for 拍人的 must remain.
    const data = category ? [ranked('拍猫的', 1)] : [ranked('拍人的', 1), ranked('我', 2), bare('没拍的')]
    return new ApiResponse('90', { data, my_rank: category ? {} : bare('我') })
  })
  const look = { page: <CameristRankPage />, transition: PageRouteType.fade, duration: 0 }
  navigator.start(() => look, RouteTable.homeCameristTopPage)
})

it('shows the ranking of each category, with the signed-in user first, and only once', async () => {
  const screen = await render(<PageStack />)
  // The first button in a row is the picture area, whose label is the nickname; the follow button
  // comes after it.
  const names = () =>
    screen
      .getByRole('article')
      .elements()
      .map((row) => row.querySelector('button')?.ariaLabel)
  await expect.poll(names).toEqual(['我', '拍人的'])
  await expect.element(screen.getByText('星力值1.234万 第1名')).toBeVisible()
  await screen.getByRole('button', { name: '所有类目' }).click()
  await screen.getByRole('button', { name: '宠物' }).click()
  await expect.poll(names).toEqual(['拍猫的'])
})
