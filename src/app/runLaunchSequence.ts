import { first } from 'rxjs'
import { invitationInUse } from '@/auth/invitationInUse'
import { applyUserSession, finishLogout, sessionServices } from '@/auth/userSession'
import { attempt } from '@/core/attempt'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { within } from '@/core/within'
import { AppGlobals } from '@/models/AppGlobals'
import { isLineBusy } from '@/net/transfer'
import { ConnectivityMonitor } from '@/platform/ConnectivityMonitor'
import { setUpPush } from '@/platform/pushSdk'
import { prepareOfflineStart } from '@/platform/startAppWorker'
import { registerWechatApi } from '@/platform/wechatSdk'
import { guestMark } from '@/storage/guestMark'
import { loadFonts } from '@/ui/loadFonts'
import { SensitiveWordFilter } from '@/wordfilter/SensitiveWordFilter'
import { uploads, voice } from './laterServices'
import { launches } from './launches'
import { loadSurely } from './loadSurely'
import { fetchStartPosters } from './startPosters'

/** In milliseconds, like the following ones. */
const posterTime = 4000
const restTime = 3000
const stepLimit = 10_000
/** For preparations in the background, which may take long on a slow network. */
const laterLimit = 60_000

/** What has to be ready before the first page, in this order. */
const steps: [name: string, run: () => unknown][] = [
  ['logout', finishLogout],
  ['account', () => applyUserSession()],
  // Not awaited: the login page works without WeChat.
  ['WeChat', () => void registerWechatApi()],
  ['connectivity', () => ConnectivityMonitor.start()],
  ['launch count', launches.count],
  ['invitation', invitationInUse.readLink],
]

const loadMainPage = () => import('./MainTabPage')

/** Runs the steps, then opens the first page, even if steps fail or never end. A poster stays for some seconds. */
export async function runLaunchSequence(poster: Promise<Blob | undefined>) {
  // Load the main page meanwhile, also for a user who has to log in first: it comes next.
  const mainPage = attempt('launch: main page', () => within(stepLimit, loadMainPage()))
  for (const [name, run] of steps) await attempt(`launch: ${name}`, () => within(stepLimit, run()))
  const delay = (await poster) ? posterTime : 0
  // Keep the logo until the main page is loaded, instead of showing an empty page.
  if (AppGlobals.currentUser) await mainPage
  leaveLaunchPage(delay)
  if (AppGlobals.currentUser) sessionServices.connectChat({ isLogin: false })
}

/** Prepares what is needed later. It waits at first, so that the first page gets all of the bandwidth. */
export async function prepareLater(poster: Promise<Blob | undefined>) {
  await wait(restTime)
  await attempt('main page', () => within(laterLimit, loadMainPage()))
  attempt('uploads', async () => (await loadSurely(uploads)).startUploads())
  attempt('voice', async () => (await voice()).init())
  SensitiveWordFilter.load()
  if (AppGlobals.currentUser) await attempt('push', () => within(laterLimit, setUpPush()))
  await untilLineRests()
  loadFonts()
  if (!(await poster)) await attempt('posters', () => within(laterLimit, fetchStartPosters()))
  prepareNextStart()
}

/** Stores the app for a start without a network. If the network fails meanwhile, it tries again when the network is back. */
async function prepareNextStart() {
  const isReady = await attempt('offline start', async () => {
    if (AppGlobals.currentUser) await (await loadMainPage()).loadTabs()
    await prepareOfflineStart()
    return true
  })
  if (!isReady) ConnectivityMonitor.changes.pipe(first((result) => result !== 'none')).subscribe(prepareNextStart)
}

const wait = (milliseconds: number) => new Promise<void>((resolve) => setTimeout(resolve, milliseconds))

/** Waits until nothing was loaded for a second: on a slow network, the fonts would delay the first feed for long. */
async function untilLineRests() {
  const countArrived = () => performance.getEntriesByType('resource').length
  let before: number
  do {
    before = countArrived()
    await wait(1000)
  } while (isLineBusy() || countArrived() > before)
}

/** `delay`: how long the poster stays, while the next page loads behind it. */
function leaveLaunchPage(delay: number) {
  setTimeout(() => document.getElementById('splash')?.remove(), delay)
  // The server has ended the session meanwhile: the login page is already open.
  if (navigator.top?.settings.name !== RouteTable.launchPage) return
  const user = AppGlobals.currentUser
  if (user) {
    user.localType = user.is_show_camerist
    navigator.replaceAfter(delay, RouteTable.mainTabPage)
  } else {
    guestMark.remove()
    navigator.replaceAfter(delay, RouteTable.loginMobilePage)
  }
}
