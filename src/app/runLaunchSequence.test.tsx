import { beforeEach, expect, it, vi } from 'vitest'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { startTestPage } from '@/core/startTestPage'
import { AppGlobals } from '@/models/AppGlobals'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { ConnectivityMonitor } from '@/platform/ConnectivityMonitor'
import { registerWechatApi } from '@/platform/wechatSdk'
import { SystemSettingsStore } from '@/storage/SystemSettingsStore'
import { runLaunchSequence } from './runLaunchSequence'

vi.mock('@/net/ApiClient', { spy: true })
vi.mock('@/platform/wechatSdk', { spy: true })

beforeEach(() => {
  vi.restoreAllMocks()
  vi.mocked(ApiClient.get).mockResolvedValue(new ApiResponse('0'))
  vi.mocked(registerWechatApi).mockResolvedValue()
  startTestPage(RouteTable.launchPage)
})

const fail = () => {
  throw new Error('broken')
}

it.each<[string, () => void]>([
  ['the account', () => vi.spyOn(SystemSettingsStore, 'load').mockImplementationOnce(fail)],
  ['the network watch', () => vi.spyOn(ConnectivityMonitor, 'start').mockImplementationOnce(fail)],
  ['the launch count', () => vi.spyOn(Storage.prototype, 'setItem').mockImplementation(fail)],
])('leaves the launch page although %s fails', async (_, breakStep) => {
  AppGlobals.currentUser = UserProfile.of({ username: '1' })
  breakStep()
  await runLaunchSequence(Promise.resolve(undefined))
  expect(navigator.pages.map((page) => page.name)).toEqual([RouteTable.mainTabPage])
})

it('leaves the launch page although a step never ends', async () => {
  AppGlobals.currentUser = UserProfile.of({ username: '1' })
  vi.spyOn(ConnectivityMonitor, 'start').mockReturnValueOnce(new Promise(() => {}) as never)
  vi.useFakeTimers()
  const launch = runLaunchSequence(Promise.resolve(undefined))
  await vi.advanceTimersByTimeAsync(15_000)
  vi.useRealTimers()
  await launch
  expect(navigator.pages.map((page) => page.name)).toEqual([RouteTable.mainTabPage])
})

it('leads a guest to the login page', async () => {
  AppGlobals.currentUser = undefined
  await runLaunchSequence(Promise.resolve(undefined))
  expect(navigator.pages.map((page) => page.name)).toEqual([RouteTable.loginMobilePage])
})
