import { expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { endUserSession } from '@/auth/userSession'
import { AlertEvent, eventBus } from '@/core/eventBus'
import { RouteTable } from '@/core/RouteTable'
import { startTestPage } from '@/core/startTestPage'
import { AppGlobals } from '@/models/AppGlobals'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient } from '@/net/ApiClient'
import { showToast } from '@/platform/showToast'
import { connectServices } from './connectServices'

vi.mock('@/auth/userSession', { spy: true })

it('ends the session when the server says so, and shows why, even before the main page is open', async () => {
  vi.mocked(endUserSession).mockResolvedValue()
  connectServices()
  startTestPage(RouteTable.launchPage)
  AppGlobals.currentUser = UserProfile.of({ username: '100000301' })
  const text = '密码已修改，请重新登录'
  eventBus.fire(new AlertEvent(text, true))
  await expect.element(page.getByText(text)).toBeVisible()
  expect(endUserSession).toHaveBeenCalledOnce()
})

it('says that the login has expired, and not only that something could not be sent', async () => {
  vi.mocked(endUserSession).mockResolvedValue()
  connectServices()
  AppGlobals.currentUser = UserProfile.of({ username: '100000301' })
  ApiClient.endSession()
  showToast('评论失败')
  await expect.element(page.getByText('登录已失效，请重新登录')).toBeVisible()
})
