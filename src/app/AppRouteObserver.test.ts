import { expect, it } from 'vitest'
import { navigator, PageRouteType } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AppGlobals } from '@/models/AppGlobals'
import { ChatConversation } from '@/models/ChatConversation'
import { AppRouteObserver } from './AppRouteObserver'

it.each([
  ['another page opens over it', () => {}, true],
  ['both close at once', () => navigator.popUntil(() => false), false],
  ['the session ends', () => navigator.pushAndRemoveUntil(RouteTable.loginMobilePage, () => false), false],
])('knows whether a chat is still open when %s', (_, leave, isOpen) => {
  const look = { page: null, transition: PageRouteType.fade, duration: 0, swipeBack: false, isDialog: false }
  navigator.start(() => look, RouteTable.mainTabPage)
  const observing = AppRouteObserver.start()
  navigator.push(RouteTable.chatPage, { members: [] })
  AppGlobals.currentChatUser = new ChatConversation()
  navigator.push(RouteTable.myFansPage)
  leave()
  observing.unsubscribe()
  expect(AppGlobals.currentChatUser !== undefined).toBe(isOpen)
})
