/*
 * Renders a card with a full story beside one with an empty story, then taps the first. Navigation
 * is mocked, so the tap changes no page.
 */
import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { StoryItem } from '@/models/entries/StoryItem'
import { CameristCategoryRankCard } from './CameristCategoryRankCard'

it('shows the photographer of a story, also one without place and figures', async () => {
  const push = vi.spyOn(navigator, 'push').mockResolvedValue(undefined)
  const story = StoryItem.fromJson({
    camerist_nickname: '林见鹿',
    spu_limit: { provinceName: '浙江省', cityName: '杭州市' },
    rank_num: 3,
    score: '4.86',
    fans_cnt: '3680',
  })
  const screen = await render(
    <>
      <CameristCategoryRankCard story={story} category="个人写真" />
      <CameristCategoryRankCard story={new StoryItem()} />
    </>,
  )
  // The score 4.86 must appear rounded to 4.9. The last text can come only from the empty story,
  // as the first has rank 3.
  for (const text of ['浙江省 杭州市', '个人写真 第3名', '4.9', '3680', '暂无排名']) {
    await expect.element(screen.getByText(text, { exact: true })).toBeVisible()
  }
  await screen.getByRole('button', { name: '林见鹿' }).click()
  // Nobody is signed in by this test, and the tap leads to the login page.
  expect(push).toHaveBeenCalledWith(RouteTable.loginMobilePage, expect.anything())
})
