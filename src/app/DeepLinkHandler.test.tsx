/*
 * Follows links through `DeepLinkHandler`, and reads from the `navigator` which page has opened
 * with which arguments. A spy answers the requests, so the kind of an entry depends on its id
 * alone. The user and the record of direct sales are shared state, set again before each test.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { BookingSource } from '@/agreed/BookingSource'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { startTestPage } from '@/core/startTestPage'
import { AppGlobals } from '@/models/AppGlobals'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { directSaleRecord } from '@/works/directSaleRecord'
import { DeepLinkHandler } from './DeepLinkHandler'

/**
 * Keyed by the first letter of an id: `w1` is answered as a work, `a1` as an article.
 */
const kinds = { w: '1', a: '3', t: '4', c: '6' }

afterEach(() => vi.restoreAllMocks())

beforeEach(() => {
  startTestPage()
  AppGlobals.currentUser = UserProfile.of({ username: '301' })
  Object.assign(directSaleRecord, { camerist_id: '', time: 0 })
  vi.spyOn(ApiClient, 'get').mockImplementation(async (_, params) => {
    const { nid } = params as { nid: string }
    return new ApiResponse('90', { data: { type: kinds[nid[0] as 'w'], tags: [] } })
  })
})

const { homeWorkStoryCommentDetailPage, articleDetailPage, exploreCircleDetail } = RouteTable
const { userHomePage, seriesDetailPage, homeInvitationActivityPage } = RouteTable

// A row without a page name is a link that must be ignored, such as one with an empty id, without
// a kind, or with `constructor`, which a plain lookup would find on an ordinary object.
it.each<[query: string, name?: string, args?: object]>([
  ['t=10&d=w1&u=301', homeWorkStoryCommentDetailPage, { model: { shareUser: '301' } }],
  ['t=91&d=w1&u=301', homeWorkStoryCommentDetailPage, { model: { shareUser: '301', shareKind: 'recommended' } }],
  ['t=3&d=a1', articleDetailPage],
  ['t=4&d=t1', homeWorkStoryCommentDetailPage],
  ['t=6&d=c1', exploreCircleDetail],
  ['t=5&d=s1&c=201', seriesDetailPage, { spu_id: 's1' }],
  ['t=5&d=s1&u=302', seriesDetailPage, { activityType: BookingSource.friendsLink, share_user: '302' }],
  ['t=51&d=s1&c=201', seriesDetailPage, { spu_id: 's1', activityType: BookingSource.directSale }],
  ['t=51&d=&c=201', userHomePage, { model: { username: '201' } }],
  ['t=7&d=林见鹿&c=201', userHomePage, { model: { username: '201', nickname: '林见鹿' } }],
  ['t=8&d=', homeInvitationActivityPage, { index: 0 }],
  ['t=8&d=1', homeInvitationActivityPage, { index: 0 }],
  ['t=8&d=0', homeInvitationActivityPage, { index: 0 }],
  ['t=10&d='],
  ['t=5'],
  ['t=7'],
  ['t=2&d=p1'],
  ['t=constructor&d=w1'],
  ['d=w1'],
  [''],
])('follows ?%s', async (query, name, args = {}) => {
  DeepLinkHandler.handleLink(new URLSearchParams(query))
  // A page may open only after an answer has arrived, so this waits; an ignored link must not even
  // cause a request.
  if (name) await expect.poll(() => navigator.pages).toHaveLength(2)
  else expect(ApiClient.get).not.toHaveBeenCalled()
  // The first page is the one that the test began with. `toMatchObject` checks just the arguments
  // that a row names, but the number of pages exactly.
  expect(navigator.pages.slice(1)).toMatchObject(name ? [{ name, arguments: args }] : [])
})

it('asks a guest to log in before an invitation, and then opens it', () => {
  AppGlobals.currentUser = undefined
  DeepLinkHandler.handleLink(new URLSearchParams('t=8'))
  expect(navigator.top?.settings.name).toBe(RouteTable.loginMobilePage)
  const login = navigator.top?.settings.arguments as { comeBack: () => void } | undefined
  // Takes the place of a finished login, after which the invitation has to open.
  login?.comeBack()
  expect(navigator.top?.settings.name).toBe(homeInvitationActivityPage)
})

it('shows a guest the user whom a link leads to', () => {
  AppGlobals.currentUser = undefined
  DeepLinkHandler.handleLink(new URLSearchParams('t=7&c=201'))
  expect(navigator.top?.settings.name).toBe(userHomePage)
})

it('opens the link that launched the app once, though the main page comes again after a login', async () => {
  const address = window.location.href
  window.history.replaceState(window.history.state, '', '?t=3&d=a1')
  DeepLinkHandler.start()
  await expect.poll(() => navigator.pages).toHaveLength(2)
  navigator.pop()
  // The second start has to come after the query has gone from the address, or it could find the
  // link again.
  await expect.poll(() => window.location.search).toBe('')
  DeepLinkHandler.start()
  expect(ApiClient.get).toHaveBeenCalledOnce()
  window.history.replaceState(window.history.state, '', address)
})
