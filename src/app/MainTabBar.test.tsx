import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { AppEvent, QVAppEventType } from '@/core/AppEventBloc'
import { AppGlobals } from '@/models/AppGlobals'
import { MainTabBar } from './MainTabBar'

it('marks tabs whose news came before the bar: orders until they are opened, messages until they are read', async () => {
  for (const index of [2, 3]) {
    await AppGlobals.appEventBloc.add(new AppEvent({ type: QVAppEventType.showbadge, value: 1, index }))
  }
  const onSwitch = vi.fn()
  const screen = await render(<MainTabBar index={0} onSwitch={onSwitch} />)
  const dotOf = (name: string) => screen.getByRole('button', { name }).getByRole('status')
  await screen.getByRole('button', { name: '摄影计划' }).click()
  await expect.element(dotOf('摄影计划')).not.toBeInTheDocument()
  await screen.getByRole('button', { name: '消息' }).click()
  await expect.element(dotOf('消息')).toBeInTheDocument()
  expect(onSwitch).toHaveBeenLastCalledWith(2)
})
