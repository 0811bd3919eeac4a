import { beforeEach, expect, it, vi } from 'vitest'
import { AppEventState } from '@/core/AppEventBloc'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { startTestPage } from '@/core/startTestPage'
import { ChatContactDao } from '@/im/database/ChatContactDao'
import { AppGlobals } from '@/models/AppGlobals'
import { ChatConversation } from '@/models/ChatConversation'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { handlePushPayload } from './openNotification'

const me = ChatConversation.of({ username: '100000301', nickname: '小鱼' })
const deer = ChatConversation.of({ username: '100000201', nickname: '林见鹿' })
const group = ChatConversation.of({ username: 'g1', user_type: '2', members: '100000201,100000301' })

beforeEach(async () => {
  startTestPage()
  navigator.push(RouteTable.securityCenterPage)
  AppGlobals.currentUser = UserProfile.of({ username: me.username })
  AppGlobals.ownConversation = me
  AppGlobals.switchTablesTo('100000301')
  await ChatContactDao.upsertAll([me, deer, group])
  const work = new ApiResponse('90', { data: { type: '1', works_id: 'w1', tags: [] } })
  vi.spyOn(ApiClient, 'get').mockResolvedValue(work)
})

/** The pages above the main one, and whom a chat is with. */
const open = () =>
  navigator.pages.slice(1).map(({ name, arguments: { members } }) => {
    const people = members as ChatConversation[] | undefined
    return people ? `${name} ${people.map(({ username }) => username)}` : name
  })

const { securityCenterPage: above, chatPage, homeWorkStoryCommentDetailPage: workPage } = RouteTable

it.each([
  ['an order', { port: 'one', id: 'o1', status: '8' }, 3, []],
  ['a message', { port: 'advice', id: '100000201' }, 2, [above, `${chatPage} 100000201,100000301`]],
  [
    'a stranger',
    { port: 'advice', id: '100000204', nickname: '许南乔' },
    2,
    [above, `${chatPage} 100000204,100000301`],
  ],
  ['a group', { port: 'group', id: 'g1' }, 2, [above, `${chatPage} g1,100000201,100000301`]],
  ['a comment', { port: 'comment', id: 'w1', nid_type: '1' }, undefined, [above, workPage]],
  ['something else', { port: 'sale', id: '1' }, undefined, [above]],
])('leads from the notification of %s to its place', async (_, payload, tab, pages) => {
  const tabs: unknown[] = []
  const listening = AppGlobals.appEventBloc.stream.subscribe((state) => {
    if (state instanceof AppEventState) tabs.push(state.index)
  })
  await handlePushPayload(payload)
  await vi.waitFor(() => expect(tabs).toEqual(tab === undefined ? [] : [tab]))
  listening.unsubscribe()
  expect(open()).toEqual(pages)
})

it('leads nowhere when nobody is signed in', async () => {
  AppGlobals.currentUser = undefined
  await handlePushPayload({ port: 'advice', id: '100000201' })
  expect(open()).toEqual([above])
})
