import { expect, it } from 'vitest'
import { navigator, PageRouteType } from './navigator'
import { RouteTable } from './RouteTable'

it('leaves nothing on the screen of a page whose successor goes before it has arrived', () => {
  const look = { page: null, transition: PageRouteType.cupertino, duration: 400 }
  navigator.start(() => look, RouteTable.mainTabPage)
  navigator.push(RouteTable.securityCenterPage)
  navigator.replace(RouteTable.contactUsPage)
  navigator.popSwiped()
  expect(navigator.getShown().map((page) => page.settings.name)).toEqual([RouteTable.mainTabPage])
})
