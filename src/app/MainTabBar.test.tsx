import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { AppEvent, QVAppEventType } from '@/core/AppEventBloc'
import { AppGlobals } from '@/models/AppGlobals'
import { MainTabBar } from './MainTabBar'

it('marks a tab whose news came before the bar, until it is opened', async () => {
  await AppGlobals.appEventBloc.add(new AppEvent({ type: QVAppEventType.showbadge, value: 1, index: 2 }))
  const onSwitch = vi.fn()
  const screen = await render(<MainTabBar index={0} onSwitch={onSwitch} />)
  const messages = screen.getByRole('button', { name: '消息' })
  await expect.element(messages.getByRole('status')).toBeInTheDocument()
  await messages.click()
  await expect.element(screen.getByRole('status')).not.toBeInTheDocument()
  expect(onSwitch).toHaveBeenCalledWith(2)
})
