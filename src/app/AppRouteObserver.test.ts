/*
 * Drives the shared `navigator` through page changes while `AppRouteObserver` is subscribed, then
 * looks at the state that this leaves behind: the current chat in `AppGlobals`, and the voice
 * message that is playing.
 */
import { expect, it } from 'vitest'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { startTestPage } from '@/core/startTestPage'
import { AudioRecorderManager } from '@/media/capture/AudioRecorderManager'
import { AppGlobals } from '@/models/AppGlobals'
import { ChatConversation } from '@/models/ChatConversation'
import { AppRouteObserver } from './AppRouteObserver'

it.each([
  ['another page opens over it', () => {}, true],
  ['both close at once', () => navigator.popUntil(() => false), false],
  ['the session ends', () => navigator.pushAndRemoveUntil(RouteTable.loginMobilePage, () => false), false],
])('knows whether a chat is still open when %s', (_, leave, isOpen) => {
  startTestPage()
  const observing = AppRouteObserver.start()
  navigator.push(RouteTable.chatPage, { members: [] })
  // The observer only ever clears this value, so the test sets it by hand.
  AppGlobals.currentChatUser = new ChatConversation()
  navigator.push(RouteTable.contactUsPage)
  leave()
  observing.unsubscribe()
  expect(AppGlobals.currentChatUser !== undefined).toBe(isOpen)
})

it('stops a voice message when a page opens over its chat', async () => {
  startTestPage()
  const observing = AppRouteObserver.start()
  const { playing } = AudioRecorderManager
  navigator.push(RouteTable.chatPage, { members: [] })
  playing.next('1')
  navigator.push(RouteTable.galleryBrowserPage, { index: 0, gallery: [] })
  // The player comes through a promise, so it stops some time after the push has returned.
  await expect.poll(() => playing.value).toBeUndefined()
  observing.unsubscribe()
})
