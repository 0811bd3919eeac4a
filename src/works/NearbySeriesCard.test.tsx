/*
 * Renders the nearby-series card in a browser, with series built by `SeriesFeedItem.fromJson`, and
 * checks its derived texts, its booking button and where a tap opens it.
 */
import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { AppGlobals } from '@/models/AppGlobals'
import { SeriesFeedItem } from '@/models/series/SeriesFeedItem'
import { UserProfile } from '@/models/UserProfile'
import { NearbySeriesCard } from './NearbySeriesCard'

const ignore = () => {}

// Equal prices collapse to one, an empty rank gets its own text, and a radius of 4.2 is rounded up
// to 5. The distance is matched by a pattern because it shares its line with the time.
it.each([
  { series: { min_price: '300', max_price: '300', rank_num: '' }, texts: ['300元', '暂无排名'], canBook: true },
  { series: { min_price: '300', max_price: '500', rank_num: 12 }, texts: ['300-500元', '第12名'], canBook: true },
  { series: { spu_radius: 4.2, camerist_id: '201' }, texts: [/距离5公里内/], canBook: false },
])('shows the texts of $series', async ({ series, texts, canBook }) => {
  // The same name as `camerist_id` in the last case, which makes that series the user's own and
  // removes its booking button.
  AppGlobals.currentUser = UserProfile.of({ username: '201' })
  const card = { series: SeriesFeedItem.fromJson(series), onAvatarTap: ignore, onOpen: ignore }
  const screen = await render(<NearbySeriesCard {...card} />)
  for (const text of texts) await expect.element(screen.getByText(text)).toBeVisible()
  expect(screen.getByRole('button', { name: '预约' }).elements()).toHaveLength(canBook ? 1 : 0)
})

it.each([false, true])('opens the series by a tap on its price if `opensAnywhere`: %s', async (opensAnywhere) => {
  const series = SeriesFeedItem.fromJson({ title: '晨雾', min_price: '300', max_price: '300' })
  const onOpen = vi.fn()
  const screen = await render(<NearbySeriesCard {...{ series, onAvatarTap: ignore, onOpen, opensAnywhere }} />)
  // `force` skips the check that the price itself would receive the click, so the click lands at
  // that spot whatever element lies on top.
  await screen.getByText('300元').click({ force: true })
  expect(onOpen).toHaveBeenCalledTimes(opensAnywhere ? 1 : 0)
})
