import { expect, it } from 'vitest'
import { TabController } from './TabController'

it('lets go of the pages also when the finger has brought them back', () => {
  const tabs = new TabController(0)
  tabs.hold(0.4)
  tabs.hold(0)
  tabs.select(0)
  expect(tabs.state).toEqual({ index: 0, position: 0 })
})
