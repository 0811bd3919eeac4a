/*
 * Defines the menu of the own page as groups of entries, one set for customers and one for
 * photographers. Each entry carries the function that opens its target, so whoever draws the menu
 * needs no knowledge of routes.
 */
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { openOrderTab } from '@/orders/openOrderTab'
import { AppImages } from '@/ui/AppImages'
import { type AppColor, colors } from '@/ui/colors'

export interface MineEntry {
  title: string
  icon: string
  color?: AppColor
  open: () => void
}

/**
 * Shared by both menus, so the two invitation entries lead to the same page with the same `index`,
 * though their icons differ.
 */
const invite = () => navigator.push(RouteTable.homeInvitationActivityPage, { index: 1 })

/**
 * Both menus hold this same array as their last group; changing it changes both.
 */
const forAll: MineEntry[] = [
  { title: '联系我们', icon: AppImages.myKefu, open: () => navigator.push(RouteTable.contactUsPage) },
  { title: '安全中心', icon: AppImages.mySafety, open: () => navigator.push(RouteTable.securityCenterPage) },
]

/**
 * Each inner array is one group, and the order here is the order returned.
 */
const ofCustomer: MineEntry[][] = [
  [
    { title: '我的预约', icon: AppImages.myYuyue, open: () => navigator.push(RouteTable.customerPlanListPage) },
    { title: '精修影集', icon: AppImages.myAlbum, open: () => navigator.push(RouteTable.videoStoryPage) },
  ],
  [
    { title: '我的礼券', icon: AppImages.myDiscount, open: () => navigator.push(RouteTable.myCouponPage) },
    {
      title: '我的账户',
      icon: AppImages.myAccount,
      // The account entry has the same title in both menus but opens different pages: the
      // commission page here, the account page for photographers.
      open: () => navigator.push(RouteTable.myCommissionPage, { title: '我的佣金' }),
    },
    { title: '邀请返佣', icon: AppImages.myYaoqing, color: colors.pink, open: invite },
  ],
  forAll,
]

const ofPhotographer: MineEntry[][] = [
  [
    { title: '工作日程', icon: AppImages.myWorkSchedule, open: () => openOrderTab(0) },
    { title: '云选片', icon: AppImages.myIcloud, open: () => openOrderTab(1) },
  ],
  [
    {
      title: '免佣直销',
      icon: AppImages.myMianyong,
      color: colors.ember,
      open: () => navigator.push(RouteTable.userSeriesActivityPage),
    },
    {
      title: '我的账户',
      icon: AppImages.myAccount,
      open: () => navigator.push(RouteTable.myAccountPage, { title: '我的账户' }),
    },
    { title: '邀请返佣', icon: AppImages.myInvite, open: invite },
  ],
  forAll,
]

/** What the menu of the own page leads to, in groups. */
export function mineEntries(localType = '0'): MineEntry[][] {
  // `mineEntries()` and `mineEntries('0')` give the customer's menu and '1' the photographer's.
  // Any other value, such as '2', gives an empty list rather than a default menu.
  if (localType === '1') return ofPhotographer
  return localType === '0' ? ofCustomer : []
}
