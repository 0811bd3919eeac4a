import { expect, it } from 'vitest'
import { navigator, PageRouteType } from './navigator'
import { RouteTable } from './RouteTable'

it('removes a replaced page from the screen when the new one closes before its transition has ended', () => {
  const look = { page: null, transition: PageRouteType.cupertino, duration: 400 }
  navigator.start(() => look, RouteTable.mainTabPage)
  navigator.push(RouteTable.securityCenterPage)
  navigator.replace(RouteTable.contactUsPage)
  navigator.popSwiped()
  expect(navigator.getShown().map((page) => page.settings.name)).toEqual([RouteTable.mainTabPage])
})
