import type { ComponentType } from 'react'
import { type PageLook, PageRouteType, type RouteArgs, usualDuration } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { EmptyPage, LoadedPage } from '@/ui/visual/AppPageRoute'
import { LaunchPage } from './LaunchPage'
import { UnbuiltPage } from './UnbuiltPage'

interface RouteDescription {
  /** Fetches the page's file. Its props are the arguments of the name. */
  // biome-ignore lint/suspicious/noExplicitAny: the props are the arguments that `navigator.push` has checked
  page: () => Promise<ComponentType<any>>
}

/**
 * Which page a name opens. Whoever builds a page adds its row; a name without one opens `UnbuiltPage`, and each build
 * lists those names.
 */
export const routes: Record<string, RouteDescription | undefined> = {
  // Shown at once: a file of its own would only be one more way to the server.
  [RouteTable.launchPage]: { page: async () => LaunchPage },
  [RouteTable.mainTabPage]: { page: () => import('./MainTabPage').then((file) => file.MainTabPage) },
  [RouteTable.appUpdatePage]: { page: () => import('./VersionChecker').then((file) => file.VersionChecker) },
  [RouteTable.barcodeReaderPage]: { page: () => import('./BarcodeReaderPage').then((file) => file.BarcodeReaderPage) },

  [RouteTable.loginMobilePage]: { page: () => import('@/auth/SmsLoginPage').then((file) => file.SmsLoginPage) },
  [RouteTable.loginPassWordPage]: {
    page: () => import('@/auth/PasswordLoginPage').then((file) => file.PasswordLoginPage),
  },
  [RouteTable.registerPage]: { page: () => import('@/auth/RegisterPage').then((file) => file.RegisterPage) },
  [RouteTable.forgetPwdPage]: {
    page: () => import('@/auth/ForgotPasswordPage').then((file) => file.ForgotPasswordPage),
  },
  [RouteTable.resetPwdPage]: {
    page: () => import('@/auth/ForgotPasswordPage').then((file) => file.ResetPasswordPage),
  },
  [RouteTable.revisePwdPage]: {
    page: () => import('@/auth/ChangePasswordPage').then((file) => file.ChangePasswordPage),
  },
  [RouteTable.bindingMobilePage]: {
    page: () => import('@/auth/WechatBindMobilePage').then((file) => file.WechatBindMobilePage),
  },
  [RouteTable.interestedContentPage]: {
    page: () => import('@/auth/InterestOnboardingPage').then((file) => file.InterestOnboardingPage),
  },
  [RouteTable.recommendPhotographerPage]: {
    page: () => import('@/auth/InterestOnboardingPage').then((file) => file.CameristOnboardingPage),
  },

  [RouteTable.galleryBrowserPage]: {
    page: () => import('@/media/browser/PhotoBrowserPage').then((file) => file.PhotoBrowserPage),
  },
  [RouteTable.basePhotoView]: {
    page: () => import('@/media/browser/PhotoBrowserPage').then((file) => file.PhotoGalleryView),
  },

  [RouteTable.homeCameristTopPage]: {
    page: () => import('@/home/CameristRankPage').then((file) => file.CameristRankPage),
  },
  [RouteTable.exploreCircleDetail]: {
    page: () => import('@/home/circles/CircleDetailPage').then((file) => file.CircleDetailPage),
  },
  [RouteTable.exploreCircleSearchAndHot]: {
    page: () => import('@/home/circles/CircleSearchPage').then((file) => file.CircleSearchPage),
  },
  [RouteTable.exploreCircleSearchResult]: {
    page: () => import('@/home/circles/CircleSearchResultPage').then((file) => file.CircleSearchResultPage),
  },

  [RouteTable.seriesDetailPage]: {
    page: () => import('@/works/SeriesDetailPage').then((file) => file.SeriesDetailPage),
  },
}

interface Movement {
  transition: PageRouteType
  duration?: number
  isTransparent?: boolean
}

const movements: Record<string, Movement | undefined> = {
  [RouteTable.launchPage]: { transition: PageRouteType.fade, isTransparent: true },
  [RouteTable.mainTabPage]: { transition: PageRouteType.fade, duration: 100 },
  [RouteTable.appUpdatePage]: { transition: PageRouteType.fade, isTransparent: true },
  [RouteTable.inputTextPage]: { transition: PageRouteType.downToUp },
  [RouteTable.loginMobilePage]: { transition: PageRouteType.downToUp },
  [RouteTable.searchPage]: { transition: PageRouteType.downToUp },
  [RouteTable.exploreCircleSearchAndHot]: { transition: PageRouteType.downToUp },
  // A picture is dragged away from over the page that it came from.
  [RouteTable.galleryBrowserPage]: { transition: PageRouteType.cupertino, isTransparent: true },
  [RouteTable.basePhotoView]: { transition: PageRouteType.cupertino, isTransparent: true },
}

const names = new Set<string>(Object.values(RouteTable))

function pageOf(settings: RouteArgs) {
  const route = routes[settings.name]
  if (route) return <LoadedPage load={route.page} args={settings.arguments} />
  return names.has(settings.name) ? <UnbuiltPage /> : <EmptyPage />
}

export function generateRoute(settings: RouteArgs): PageLook {
  const cupertino: Movement = { transition: PageRouteType.cupertino }
  const { transition, duration, isTransparent } = movements[settings.name] ?? cupertino
  return {
    page: pageOf(settings),
    transition,
    duration: duration ?? usualDuration(transition),
    isTransparent,
  }
}
