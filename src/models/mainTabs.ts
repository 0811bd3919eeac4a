import { AppEvent, QVAppEventType } from '@/core/AppEventBloc'
import { AppGlobals } from './AppGlobals'

/** The tabs of the main page, by their places. */
export const MainTab = { home: 0, circles: 1, messages: 2, orders: 3, own: 4 } as const

/** What is new of followed users has the second badge. It shows beside their feed, on the home page. */
export const followBadge = MainTab.circles

export const showTab = (index: number) =>
  AppGlobals.appEventBloc.add(new AppEvent({ type: QVAppEventType.pageswitch, index }))

/** So much is new on a tab. 0: the user has seen it. */
export const setBadge = (index: number, value: number) =>
  AppGlobals.appEventBloc.add(new AppEvent({ type: QVAppEventType.showbadge, value, index }))
