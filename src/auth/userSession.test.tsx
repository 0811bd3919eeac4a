import { beforeEach, describe, expect, it, vi } from 'vitest'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { startTestPage } from '@/core/startTestPage'
import { ChatBlobDao } from '@/im/database/ChatBlobDao'
import { AppGlobals } from '@/models/AppGlobals'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient } from '@/net/ApiClient'
import { applyUserSession, endUserSession, sessionServices, startUserSession } from './userSession'

const reply = { username: '100000301', nickname: '小鱼, 和: 猫 🐟', photo: 'files/a.jpg', is_show_camerist: '0' }

beforeEach(() => {
  startTestPage()
  AppGlobals.currentUser = undefined
  AppGlobals.ownConversation = undefined
  // biome-ignore lint/suspicious/noDocumentCookie: as the server sets it
  document.cookie = 'username=100000301; Path=/'
})

describe('the user session', () => {
  it('comes back at the next start', async () => {
    await startUserSession(reply, '12000000301')
    AppGlobals.currentUser = undefined
    await applyUserSession()
    expect(AppGlobals.currentUser).toMatchObject({ nickname: '小鱼, 和: 猫 🐟', phone: '12000000301', fans_cnt: '0' })
    expect(AppGlobals.chatUserTable).toBe('chat_user_100000301')
  })

  it('starts without the push service', async () => {
    sessionServices.setPushTags = () => Promise.reject(new Error('away'))
    await startUserSession(reply, '12000000301')
    expect(AppGlobals.currentUser?.username).toBe('100000301')
  })

  it('keeps what an edit of the profile does not mention', async () => {
    await startUserSession({ ...reply, fans_cnt: '36' }, '12000000301')
    await applyUserSession(UserProfile.fromJson({ username: '100000301', nickname: '鱼' }))
    expect(AppGlobals.currentUser).toMatchObject({ nickname: '鱼', fans_cnt: '36' })
  })

  it('ends once, however many replies say so, and leaves nothing behind', async () => {
    await startUserSession(reply, '12000000301')
    navigator.push(RouteTable.securityCenterPage)
    sessionServices.dropUploads = vi.fn(async () => {})
    await Promise.all([endUserSession(), endUserSession({ loggedOut: '100000301' })])
    expect(sessionServices.dropUploads).toHaveBeenCalledWith('100000301')
    expect(navigator.pages.map((page) => page.name)).toEqual([RouteTable.loginMobilePage])
    expect(AppGlobals.currentUser).toBeUndefined()
    expect(ApiClient.currentUsername()).toBeUndefined()
    expect(await ChatBlobDao.loadAccountProfile()).toBeUndefined()
  })

  it('leads to the login page whoever notices its end later, so that he can tell why', async () => {
    await startUserSession(reply, '12000000301')
    endUserSession()
    await endUserSession()
    expect(navigator.top?.settings.name).toBe(RouteTable.loginMobilePage)
  })
})
