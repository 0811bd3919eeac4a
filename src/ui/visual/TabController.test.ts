import { expect, it } from 'vitest'
import { TabController } from './TabController'

it('ends a swipe also when the finger has brought the pages back to their place', () => {
  const tabs = new TabController(0)
  tabs.hold(0.4)
  tabs.hold(0)
  tabs.select(0)
  expect(tabs.state).toEqual({ index: 0, position: 0 })
})
