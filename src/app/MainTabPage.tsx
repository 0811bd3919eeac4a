import { type ReactNode, useEffect, useState } from 'react'
import type { Subscription } from 'rxjs'
import { eventBus, ProfileChangedEvent, ShowTabEvent, TabSwitchEvent, UploadTaskAddedEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { useEvent } from '@/core/useEvent'
import { HomePage } from '@/home/HomePage'
import { AppGlobals } from '@/models/AppGlobals'
import { MainTab } from '@/models/mainTabs'
import { pushSdk } from '@/platform/pushSdk'
import { SeriesSettingsCache } from '@/storage/SeriesSettingsCache'
import { AppImages } from '@/ui/AppImages'
import { useHasArrived } from '@/ui/visual/AppPageRoute'
import { LoadedPage } from '@/ui/visual/LoadedPage'
import { checkForUpdate } from './checkForUpdate'
import { DeepLinkHandler } from './DeepLinkHandler'
import { loadSurely } from './loadSurely'
import { LoginPromptView, MainTabBar } from './MainTabBar'
import styles from './MainTabPage.module.css'
import { showRateAppPrompt } from './showRateAppPrompt'

/** The cleanup of an effect: ends a subscription, even if that is still being loaded. */
const follow = (watch: Promise<Subscription>) => () => void watch.then((subscription) => subscription.unsubscribe())

interface TabViewProps {
  /** Whether the tab is the one on screen. */
  active: boolean
}

const HomeTab = () => <HomePage checkForUpdate={checkForUpdate} />

const loadCircles = () => import('@/home/circles/ExploreCirclesPage').then((file) => file.ExploreCirclesPage)
const Circles = () => <LoadedPage load={loadCircles} args={{}} />
const loadMessages = () => import('@/chat/notices/MessageCenterScreen').then((file) => file.MessageCenterScreen)
const Messages = ({ active }: TabViewProps) => <LoadedPage load={loadMessages} args={{ active }} />
const loadPlans = () => import('@/orders/CustomerPlanTab').then((file) => file.CustomerPlanTab)
const CustomerPlans = () => <LoadedPage load={loadPlans} args={{}} />
const loadSchedule = () => import('@/camerist/CameristOrderTab').then((file) => file.CameristOrderTab)
const PhotographerSchedule = ({ active }: TabViewProps) => <LoadedPage load={loadSchedule} args={{ active }} />
const loadUserHome = () => import('@/user/home/UserHomePage').then((file) => file.UserHomePage)
const OwnHome = () => <LoadedPage load={loadUserHome} args={{ model: AppGlobals.currentUser ?? {}, from: 1 }} />

/** Preloads the code of the tabs. Offline, they can then show the data on the phone, above all the chats. */
export const loadTabs = () =>
  Promise.all([
    loadCircles(),
    loadMessages(),
    import('@/chat/conversation/ChatPage'),
    loadUserHome(),
    ...(AppGlobals.currentUser?.localType === '1' ? [loadSchedule()] : [loadPlans(), fetch(AppImages.orderDiscounts)]),
  ])

/** From this tab on, photographer and customer mode differ. */
const firstOfMode = MainTab.orders

/** The five views. */
const tabViews = (localType: string): ((props: TabViewProps) => ReactNode)[] => [
  HomeTab,
  Circles,
  Messages,
  localType === '1' ? PhotographerSchedule : CustomerPlans,
  OwnHome,
]

/** The home of the app: five views over their bar. */
export function MainTabPage() {
  const [index, setIndex] = useState(0)
  const [visited, setVisited] = useState<readonly number[]>([0])
  const [localType, setLocalType] = useState(AppGlobals.currentUser?.localType ?? '0')

  const switchTab = (next: number) => {
    setIndex(next)
    navigator.mainTab = next
    if (next === MainTab.home) showRateAppPrompt()
    if (next === MainTab.messages) pushSdk.clearAllNotifications()
    const user = AppGlobals.currentUser
    // Guests see a login prompt instead: the requests of the other tabs would open the login page.
    if (user) setVisited((before) => (before.includes(next) ? before : [...before, next]))
    if (user && next >= firstOfMode) eventBus.fire(new TabSwitchEvent(next, user.localType ?? '0'))
  }

  useEvent(ShowTabEvent, ({ index }) => switchTab(index))
  useEvent(ProfileChangedEvent, ({ userType }) => setLocalType(userType))
  useEvent(UploadTaskAddedEvent, () => switchTab(MainTab.own))

  useEffect(() => {
    navigator.mainTab = 0
    SeriesSettingsCache.refresh()
    // Not for guests, who have no orders or messages: their first feed gets all of the bandwidth. A login opens this page anew.
    if (AppGlobals.currentUser)
      return follow(loadSurely(() => import('@/orders/orderDots')).then((file) => file.watchOrderDots()))
  }, [])
  const hasArrived = useHasArrived()
  useEffect(() => {
    // Links and notifications open pages, so they wait until the poster has disappeared.
    if (!hasArrived) return
    DeepLinkHandler.start()
    if (AppGlobals.currentUser)
      return follow(loadSurely(() => import('./openNotification')).then((file) => file.registerPushHandlers()))
  }, [hasArrived])

  const keyOf = (tab: number) => `${tab < firstOfMode ? AppGlobals.currentUser?.is_show_camerist : localType} ${tab}`
  return (
    <div className={styles.page}>
      {tabViews(localType).map((View, tab) =>
        visited.includes(tab) ? (
          <div key={keyOf(tab)} className={styles.view} hidden={tab !== index}>
            <View active={tab === index} />
          </div>
        ) : null,
      )}
      {!AppGlobals.currentUser && index > 0 && <LoginPromptView key={index} index={index} />}
      <MainTabBar index={index} onSwitch={switchTab} />
    </div>
  )
}
