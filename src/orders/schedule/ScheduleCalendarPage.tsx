/*
 * Shows the photographer's shoots as a month and a pager of days that stay in step.
 * useScheduleList loads the orders into a bloc, and useOpenDay listens to that bloc and decides
 * which day and month are open. A tap in the month selects a page of the pager, and turning the
 * pager moves the month. Actions on a card open other pages or chats, and write what they changed
 * back into the bloc, so the card is up to date without another load.
 */
import { useMemo } from 'react'
import { attempt } from '@/core/attempt'
import { TabSwitchEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { useEvent } from '@/core/useEvent'
import { useSubject } from '@/core/useSubject'
import { createOrderGroupChat } from '@/im/createOrderGroupChat'
import { openChat } from '@/im/openChat'
import { ChatConversation } from '@/models/ChatConversation'
import { MainTab } from '@/models/mainTabs'
import type { OrderDetail } from '@/models/OrderDetail'
import { orderDots } from '@/orders/orderDots'
import { showToast } from '@/platform/showToast'
import { AppImages } from '@/ui/AppImages'
import { openOnAnswer } from '@/ui/dialogs/openOnAnswer'
import { CalendarWeekHeader } from '@/ui/visual/CalendarWeekHeader'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { PagerFrame } from '@/ui/visual/PagerFrame'
import { RefreshListPage } from '@/ui/visual/RefreshListPage'
import { type TabController, useTabIndex } from '@/ui/visual/TabController'
import { CalendarMonthGrid, MonthHeaderView } from './CalendarMonthGrid'
import styles from './ScheduleCalendarPage.module.css'
import type { ScheduleDay } from './ScheduleEntry'
import { TeamRoleSelector } from './TeamRoleSelector'
import { useOpenDay } from './useOpenDay'
import { useScheduleList } from './useScheduleList'

const { cameramanOrderListPage, seachOrderPage, customerPlanDetailPage, cameramanFriendPage } = RouteTable

const openOrderList = () => navigator.push(cameramanOrderListPage)
const openGroup = (id: string) => openChat(ChatConversation.ofGroup(id))

/** The photographer's schedule: a calendar month, and below it a pager with the orders of each day. */
export function ScheduleCalendarPage() {
  // forgetPast is called when the user pulls the list down: the load that follows then fetches the
  // older shoots too. Other loads reuse them.
  const { bloc, forgetPast } = useScheduleList()
  const { today, days, pager, openDate, month, turnMonth, returnToToday } = useOpenDay(bloc)
  // The month looks its days up by date. buildDays yields one entry per date as long as the orders
  // are sorted, so no day replaces another here.
  const daysByDate = useMemo(() => new Map(days.map((day) => [day.date, day])), [days])
  useEvent(TabSwitchEvent, ({ index, localType }) => {
    // Other tabs, and other lists within the orders tab, leave the open day alone.
    if (index !== MainTab.orders || localType !== '1') return
    // Forgets the chosen day before loading: otherwise the new list would open at that day again.
    returnToToday()
    bloc.load()
  })

  // Controls both the mark in the month's header and the line below the calendar.
  const isAsked = useSubject(orderDots, (lists) => lists.includes('answers'))

  // Opens the group chat of an order. A group that is known and can be opened ends it here; in the
  // other cases a group is requested, stored in the order and then opened.
  const openOrderGroup = async (order: OrderDetail) => {
    // If this phone does not know the group yet, request it like a new one: the server answers with the existing group.
    if (order.group_id && (await openGroup(order.group_id))) return
    const create = async () => {
      const group_id = await createOrderGroupChat(order)
      // Stores the id in the list at once, so that the card changes its icon and label, and the
      // next tap opens this group directly.
      bloc.amend(order.order_id, { group_id })
      return group_id
    }
    // The order id in the key tells the requests of different orders apart. If no group id comes
    // back, a toast says so instead of opening a chat.
    await openOnAnswer(
      `group of ${order.order_id}`,
      () => attempt('createOrderGroupChat', create),
      (groupId) => (groupId ? openGroup(groupId) : showToast('创建失败')),
      '创建群聊中',
    )
  }

  // The page for choosing gets the role and the order, and hands back the changed fields. If it is
  // left without a choice, there is nothing to amend and the order stays as it is.
  const chooseStaff = async (order: OrderDetail, select_staff: string) => {
    const changed = await navigator.push(cameramanFriendPage, { select_staff, orderModel: order })
    if (changed) bloc.amend(order.order_id, changed as Partial<OrderDetail>)
  }

  return (
    <RefreshListPage
      bloc={bloc}
      onPulled={forgetPast}
      pullUpEnabled={false}
      backgroundColor="var(--color-box)"
      className={styles.days}
      emptyText="暂无拍摄日程"
      header={
        <>
          <div className={styles.calendar}>
            <MonthHeaderView
              {...month}
              onMonthChanged={turnMonth}
              onOrderList={openOrderList}
              isAsked={isAsked}
              onOrderSearch={() => navigator.push(seachOrderPage)}
            />
            <CalendarWeekHeader />
            <CalendarMonthGrid
              {...month}
              days={daysByDate}
              selected={openDate}
              today={today}
              onSelect={(date) => pager.select(days.findIndex((day) => day.date === date))}
            />
          </div>
          {isAsked && (
            <DebouncedTapArea className={styles.asked} onTap={openOrderList}>
              有预约等待您处理
              <img src={AppImages.rightArrow} alt="" />
            </DebouncedTapArea>
          )}
        </>
      }
      buildContent={() => (
        <ScheduleDays
          days={days}
          pager={pager}
          onOpen={(order) => navigator.push(customerPlanDetailPage, { order })}
          onOpenGroup={openOrderGroup}
          onChooseStaff={chooseStaff}
        />
      )}
    />
  )
}

interface OrderActions {
  onOpen: (order: OrderDetail) => void
  onOpenGroup: (order: OrderDetail) => void
  onChooseStaff: (order: OrderDetail, role: string) => void
}

/**
 * Builds just the open day and its neighbours, as a schedule can have very many days. The filter
 * drops places outside the list: with 5 days, place 0 gives 0 and 1, and place 4 gives 3 and 4.
 */
function ScheduleDays({ days, pager, ...actions }: { days: ScheduleDay[]; pager: TabController } & OrderActions) {
  const index = useTabIndex(pager)
  return (
    <PagerFrame
      tabs={pager}
      count={days.length}
      places={[index - 1, index, index + 1].filter((place) => days[place])}
      topOf={() => 0}
      buildPage={(place) => <ScheduleDayPage day={days[place]} {...actions} />}
    />
  )
}

/**
 * The day may be missing, since a place can lie outside a list that has become shorter. The page
 * is then empty.
 */
function ScheduleDayPage({ day, onOpen, onOpenGroup, onChooseStaff }: { day?: ScheduleDay } & OrderActions) {
  return (
    <div className={styles.day}>
      {day?.entries.map((entry) => (
        <TeamRoleSelector
          key={entry.order.order_id}
          entry={entry}
          onAvatarTap={() => onOpen(entry.order)}
          onGroupTap={() => onOpenGroup(entry.order)}
          onRoleTap={(role) => onChooseStaff(entry.order, role)}
        />
      ))}
    </div>
  )
}
