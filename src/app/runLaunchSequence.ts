import { first } from 'rxjs'
import { guestMark } from '@/auth/enterAsGuest'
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
import { loadFonts } from '@/ui/loadFonts'
import { SensitiveWordFilter } from '@/wordfilter/SensitiveWordFilter'
import { uploads, voice } from './laterServices'
import { launches } from './launches'
import { fetchStartPosters } from './startPosters'

/** In milliseconds, like all here. */
const posterTime = 4000
const restTime = 3000
const stepLimit = 10_000
/** Of what is only prepared: on a slow line it takes its time, and holds nobody up. */
const laterLimit = 60_000

/** What has to be ready before the first page, in this order. */
const steps: [name: string, run: () => unknown][] = [
  ['logout', finishLogout],
  ['account', () => applyUserSession()],
  // Not awaited: the login page can do without.
  ['WeChat', () => void registerWechatApi()],
  ['connectivity', () => ConnectivityMonitor.start()],
  ['launch count', launches.count],
  ['invitation', invitationInUse.readLink],
]

const loadMainPage = () => import('./MainTabPage')

/** However many steps fail or never end, the user gets off the launch page. A poster is worth a moment. */
export async function runLaunchSequence(poster: Promise<Blob | undefined>) {
  // Fetched meanwhile, also for whoever has to log in first: he goes there next.
  const mainPage = attempt('launch: main page', () => within(stepLimit, loadMainPage()))
  for (const [name, run] of steps) await attempt(`launch: ${name}`, () => within(stepLimit, run()))
  const delay = (await poster) ? posterTime : 0
  // The sign of the app is a better sight than an empty page.
  if (AppGlobals.currentUser) await mainPage
  leaveLaunchPage(delay)
  if (AppGlobals.currentUser) sessionServices.connectChat({ isLogin: false })
}

/** What only makes later moments nicer must not take the line from the first page. */
export async function prepareLater(poster: Promise<Blob | undefined>) {
  await wait(restTime)
  await attempt('main page', () => within(laterLimit, loadMainPage()))
  attempt('uploads', async () => (await uploads()).startUploads())
  attempt('voice', async () => (await voice()).init())
  SensitiveWordFilter.load()
  if (AppGlobals.currentUser) await attempt('push', () => within(laterLimit, setUpPush()))
  await untilLineRests()
  loadFonts()
  if (!(await poster)) await attempt('posters', () => within(laterLimit, fetchStartPosters()))
  prepareNextStart()
}

/** The next start may have no line. Nor may this one have had it all the time: then it is prepared when the line is back. */
async function prepareNextStart() {
  const isReady = await attempt('offline start', async () => {
    if (AppGlobals.currentUser) await (await loadMainPage()).loadTabs()
    await prepareOfflineStart()
    return true
  })
  if (!isReady) ConnectivityMonitor.changes.pipe(first((result) => result !== 'none')).subscribe(prepareNextStart)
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

/** `delay`: so long the poster stands, and the next page gets ready behind it. */
function leaveLaunchPage(delay: number) {
  setTimeout(() => document.getElementById('splash')?.remove(), delay)
  // The server has ended the session meanwhile: the login page is there.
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
