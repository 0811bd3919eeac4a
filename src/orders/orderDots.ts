import { useEffect } from 'react'
import { BehaviorSubject, filter, interval, merge, type Subscription, startWith, switchMap } from 'rxjs'
import { codesIn, rowOf } from '@/agreed/codes'
import { OrderStatus, type SomeStatuses } from '@/agreed/OrderStatus'
import { eventBus, ProfileChangedEvent, TabSwitchEvent } from '@/core/eventBus'
import { orderNews } from '@/core/orderNews'
import { useSubject } from '@/core/useSubject'
import { AppGlobals } from '@/models/AppGlobals'
import { MainTab, setBadge } from '@/models/mainTabs'
import type { OrderDetail } from '@/models/OrderDetail'
import { PreferencesStore } from '@/storage/PreferencesStore'
import { useIsPageSeen } from '@/ui/visual/useIsPageSeen'
import { OrderApi } from './OrderApi'

/** What can have a dot: a customer's shoots and albums, a photographer's orders to answer and photos to send. */
type DottedList = 'plan' | 'albums' | 'answers' | 'photos'

/** The statuses that are news to the user, and the list that gets the dot. */
const customerLists: SomeStatuses<DottedList> = {
  toPay: 'plan',
  toConfirm: 'plan',
  toShoot: 'plan',
  toDeliver: 'plan',
  toChoose: 'plan',
  toRefine: 'plan',
  toReceive: 'plan',
  deliveredElsewhere: 'plan',
  toRate: 'albums',
  refundRefused: 'plan',
}
const photographerLists: SomeStatuses<DottedList> = {
  toConfirm: 'answers',
  refundAsked: 'answers',
  toDeliver: 'photos',
  toRefine: 'photos',
}

/** An order with its status: the same order is news again at its next step. */
interface Step {
  name: string
  list: DottedList
}

let steps: readonly Step[] = []
/** The steps that are marked. */
let news: readonly Step[] = []

/** The lists with a dot: one of their orders has a status that the user has not seen, or waits for the user's answer. */
export const orderDots = new BehaviorSubject<readonly DottedList[]>([])

const seenKey = () => {
  const { username, localType } = AppGlobals.currentUser ?? {}
  return `seenOrders ${username} ${localType}`
}

function tell(now: readonly Step[]) {
  steps = now
  const seen = new Set(PreferencesStore.getStringList(seenKey()))
  // Orders to answer stay marked, though seen: without an answer the photographer loses them.
  const isNew = ({ name, list }: Step) => list === 'answers' || !seen.has(name)
  const before = news
  news = steps.filter(isNew)
  orderDots.next([...new Set(news.map(({ list }) => list))])
  // A tap on the tab has removed its dot. Only a step that was not marked before brings it back.
  if (news.some(({ name }) => before.every((step) => step.name !== name))) setBadge(MainTab.orders, 1)
  else if (before.length > 0 && news.length === 0) setBadge(MainTab.orders, 0)
}

/** Call it when the user looks at a list. Only orders to answer stay marked. */
export function clearOrderDot(list: DottedList) {
  setBadge(MainTab.orders, 0)
  if (!orderDots.value.includes(list)) return
  const seen = PreferencesStore.getStringList(seenKey())
  const isSeen = (step: Step) => step.list === list || seen.includes(step.name)
  PreferencesStore.putStringList(
    seenKey(),
    steps.filter(isSeen).map(({ name }) => name),
  )
  tell(steps)
}

/**
 * Whether a list has a dot. Clears it as soon as the user sees the list: the page around this component is on top, and the part of it with
 * the list on screen.
 */
export function useDotOfList(list: DottedList, isOnScreen = true): boolean {
  const isSeen = useIsPageSeen() && isOnScreen
  const hasDot = useSubject(orderDots, (lists) => lists.includes(list))
  useEffect(() => {
    if (isSeen && hasDot) clearOrderDot(list)
  }, [isSeen, hasDot, list])
  return hasDot
}

/** Undefined if no answer came, or if the user has changed since. */
async function fetchSteps(): Promise<Step[] | undefined> {
  const user = AppGlobals.currentUser
  if (!user) return undefined
  const isPhotographer = user.localType === '1'
  const lists = isPhotographer ? photographerLists : customerLists
  const fetch = isPhotographer ? OrderApi.fetchOrderList : OrderApi.fetchPlansIn
  const orders = await fetch(codesIn(OrderStatus, lists).join())
  if (!orders || AppGlobals.currentUser !== user) return undefined
  return orders.flatMap(({ order_id, status, isDeliveredElsewhere }: OrderDetail) => {
    const list = rowOf(OrderStatus, lists, status)
    if (!list) return []
    return [{ name: `${order_id} ${status}`, list: list === 'albums' && isDeliveredElsewhere ? 'plan' : list }]
  })
}

/** Polls while orders wait for an answer: no event tells this phone that the photographer has answered on another one. */
const answerWatch = interval(60_000).pipe(filter(() => orderDots.value.includes('answers') && !document.hidden))

/** Keeps the dots up to date while the main page exists. They are derived from the orders, so a restart loses none. */
export function watchOrderDots(): Subscription {
  tell([])
  const visits = eventBus.on(TabSwitchEvent).pipe(filter(({ index }) => index === MainTab.orders))
  return merge(orderNews, answerWatch, visits, eventBus.on(ProfileChangedEvent))
    .pipe(startWith(undefined), switchMap(fetchSteps))
    .subscribe((now) => now && tell(now))
}
