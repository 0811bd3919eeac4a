import { applyUserSession, sessionServices } from '@/auth/userSession'
import { attempt } from '@/core/attempt'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AppGlobals } from '@/models/AppGlobals'
import { ApiClient, initHttpClient } from '@/net/ApiClient'
import { serverBaseUrl } from '@/net/ServerConfig'
import { isLineBusy } from '@/net/transfer'
import { ConnectivityMonitor } from '@/platform/ConnectivityMonitor'
import { appFiles, cachedImagePath } from '@/platform/files'
import { setUpPush } from '@/platform/pushSdk'
import { prepareOfflineStart } from '@/platform/startAppWorker'
import { registerWechatApi } from '@/platform/wechatSdk'
import { PreferencesStore } from '@/storage/PreferencesStore'
import { loadFonts } from '@/ui/loadFonts'
import { ScreenMetrics } from '@/ui/ScreenMetrics'
import { SensitiveWordFilter } from '@/wordfilter/SensitiveWordFilter'
import { uploads, voice } from './laterServices'

const posterKey = 'START_POSTER_IMAGE'
const posterTime = 4000
const restTime = 3000

/** A poster address ends in the name of its file. */
const posterPath = (address: string) => cachedImagePath(address.slice(address.lastIndexOf('/') + 1))

/** Posters fill the screen, and no more than it shows. */
const posterBox = () => {
  const pixels = (size: number) => Math.min(4096, Math.round(size * window.devicePixelRatio))
  return `${pixels(ScreenMetrics.screenWidth)}x${pixels(ScreenMetrics.screenHeight)}`
}

/** One of the posters that an earlier start has stored, by chance; none where nothing can be read. Never fails. */
export async function loadStartPoster(): Promise<Blob | undefined> {
  const addresses = PreferencesStore.getStringList(posterKey)
  const files = await Promise.allSettled(addresses.map(async (address) => appFiles.read(posterPath(address))))
  const present = files.flatMap((file) => (file.status === 'fulfilled' ? (file.value ?? []) : []))
  return present[Math.floor(Math.random() * present.length)]
}

async function storePoster(address: string) {
  const url = serverBaseUrl(`${address}_${posterBox()}`)
  const response = await fetch(url, { credentials: 'omit', cache: 'reload' })
  const poster = await response.blob()
  // Fails for what is no picture: that would be an empty screen at each start.
  const drawn = await createImageBitmap(poster)
  drawn.close()
  await appFiles.write(posterPath(address), poster)
}

/** Stores the posters for the next start. */
async function fetchStartPosters() {
  const { data } = await ApiClient.get('/main/start/')
  if (!Array.isArray(data) || data.length === 0) return
  const addresses = data.map(String)
  for (const address of addresses) await attempt('poster', () => storePoster(address))
  PreferencesStore.putStringList(posterKey, addresses)
}

function countLaunch() {
  PreferencesStore.putInt('appClickCount', PreferencesStore.getInt('appClickCount') + 1)
  PreferencesStore.putInt('browseApp', new Date().getMinutes())
}

/** What has to be ready before the first page, in this order. */
const steps: [name: string, run: () => unknown][] = [
  ['http client', initHttpClient],
  ['account', () => applyUserSession()],
  // Not awaited: the login page can do without.
  ['WeChat', () => void registerWechatApi()],
  ['connectivity', () => ConnectivityMonitor.start()],
  ['launch count', countLaunch],
]

const loadMainPage = () => import('./MainTabPage')

/** However many steps fail, the user gets off the launch page. A poster is worth a moment. */
export async function runLaunchSequence(poster: Promise<Blob | undefined>) {
  // Fetched meanwhile, and awaited: the sign of the app is a better sight than an empty page.
  const nextPage = attempt('launch: next page', () =>
    ApiClient.currentUsername() ? loadMainPage() : import('@/auth/SmsLoginPage'),
  )
  for (const [name, run] of steps) await attempt(`launch: ${name}`, run)
  if (await poster) await wait(posterTime)
  await nextPage
  leaveLaunchPage()
  if (AppGlobals.currentUser) sessionServices.connectChat({ isLogin: false })
}

/** What only makes later moments nicer must not take the line from the first page. */
export async function prepareLater(poster: Promise<Blob | undefined>) {
  await wait(restTime)
  // Whoever is still logging in goes there next.
  await attempt('main page', loadMainPage)
  attempt('uploads', async () => (await uploads()).startUploads())
  attempt('voice', async () => (await voice()).init())
  SensitiveWordFilter.load()
  if (AppGlobals.currentUser) await attempt('push', setUpPush)
  await untilLineRests()
  loadFonts()
  if (!(await poster)) await attempt('posters', fetchStartPosters)
  await attempt('offline start', prepareOfflineStart)
}

const wait = (milliseconds: number) => new Promise<void>((resolve) => setTimeout(resolve, milliseconds))

/** Until all has arrived for a second: the fonts alone would keep a first feed on a slow line waiting for long. */
async function untilLineRests() {
  const countArrived = () => performance.getEntriesByType('resource').length
  let before: number
  do {
    before = countArrived()
    await wait(1000)
  } while (isLineBusy() || countArrived() > before)
}

function leaveLaunchPage() {
  document.getElementById('splash')?.remove()
  const user = AppGlobals.currentUser
  if (user) {
    user.localType = user.is_show_camerist
    navigator.replace(RouteTable.mainTabPage)
  } else {
    PreferencesStore.remove('SHOW_LOGIN_TYPE')
    navigator.replace(RouteTable.loginMobilePage)
  }
}
