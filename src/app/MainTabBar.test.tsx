import { expect, it } from 'vitest'
import { render } from 'vitest-browser-react'
import { badges, setBadge } from '@/models/mainTabs'
import { MainTabBar } from './MainTabBar'

it('shows dots for news that came before the bar, until the tab is tapped, but none for the home page', async () => {
  for (const index of [0, 2, 3]) setBadge(index, 1)
  const screen = await render(<MainTabBar index={0} onSwitch={() => {}} />)
  const dotOf = (name: string) => screen.getByRole('button', { name }).getByRole('status')
  await expect.element(dotOf('摄影计划')).toBeInTheDocument()
  await expect.element(dotOf('消息')).toBeInTheDocument()
  expect(dotOf('首页').elements()).toEqual([])
  await screen.getByRole('button', { name: '摄影计划' }).click()
  expect(dotOf('摄影计划').elements()).toEqual([])
  expect(badges.value[2]).toBe(1)
})
