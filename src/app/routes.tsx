import type { ComponentType } from 'react'
import { SmsLoginPage } from '@/auth/SmsLoginPage'
import { type ArgumentsOf, type PageLook, PageRouteType, type RouteArgs, usualDuration } from '@/core/navigator'
import { type RouteName, RouteTable } from '@/core/RouteTable'
import { SeriesSettingsCache } from '@/storage/SeriesSettingsCache'
import { EmptyPage, LoadedPage, present } from '@/ui/visual/LoadedPage'
import { LaunchPage } from './LaunchPage'

/** Fetches a page's file. Its props are the arguments of its name. */
type LoadPage<Arguments> = () => Promise<ComponentType<Arguments extends object ? Arguments : object>>

interface RouteDescription<Arguments> extends Partial<Omit<PageLook, 'page'>> {
  page: LoadPage<Arguments>
  /** The next page on the way from a search to a paid shoot. Its code is preloaded. */
  next?: RouteName
}

const { fade, downToUp, cupertino } = PageRouteType

/** Loads a page together with the series settings, from which the series editor takes its questions. */
const withSeriesSettings =
  <Arguments,>(load: LoadPage<Arguments>): LoadPage<Arguments> =>
  async () =>
    (await Promise.all([load(), SeriesSettingsCache.ensure()]))[0]

/**
 * Which page a name opens. It comes in from the right, unless its row says otherwise.
 */
const routes: { [Name in RouteName]: RouteDescription<ArgumentsOf<Name>> } = {
  // Part of the main bundle, because it is shown at once: a file of its own would cost another request.
  [RouteTable.launchPage]: { page: present(LaunchPage), transition: fade, isTransparent: true },
  [RouteTable.mainTabPage]: {
    page: () => import('./MainTabPage').then((file) => file.MainTabPage),
    transition: fade,
    duration: 100,
  },
  [RouteTable.appUpdatePage]: {
    page: () => import('./VersionChecker').then((file) => file.VersionChecker),
    transition: fade,
    isTransparent: true,
  },
  [RouteTable.barcodeReaderPage]: { page: () => import('./BarcodeReaderPage').then((file) => file.BarcodeReaderPage) },

  [RouteTable.loginMobilePage]: {
    page: present(SmsLoginPage),
    next: RouteTable.mainTabPage,
    transition: downToUp,
  },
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

  // Transparent, because the page below appears when the user drags a picture away.
  [RouteTable.galleryBrowserPage]: {
    page: () => import('@/media/browser/PhotoBrowserPage').then((file) => file.PhotoBrowserPage),
    isTransparent: true,
  },
  [RouteTable.basePhotoView]: {
    page: () => import('@/media/browser/PhotoBrowserPage').then((file) => file.PhotoGalleryView),
    isTransparent: true,
  },

  [RouteTable.homeCameristTopPage]: {
    page: () => import('@/home/CameristRankPage').then((file) => file.CameristRankPage),
  },
  [RouteTable.exploreCircleDetail]: {
    page: () => import('@/home/circles/CircleDetailPage').then((file) => file.CircleDetailPage),
  },
  [RouteTable.exploreCircleSearchAndHot]: {
    page: () => import('@/home/circles/CircleSearchPage').then((file) => file.CircleSearchPage),
    transition: downToUp,
  },
  [RouteTable.exploreCircleSearchResult]: {
    page: () => import('@/home/circles/CircleSearchResultPage').then((file) => file.CircleSearchResultPage),
  },

  [RouteTable.seriesDetailPage]: {
    page: () => import('@/works/SeriesDetailPage').then((file) => file.SeriesDetailPage),
    next: RouteTable.choosePackagePage,
  },

  [RouteTable.publishSeriesPage]: {
    page: withSeriesSettings(() => import('@/publish/steps/PublishSeriesPage').then((file) => file.PublishSeriesPage)),
  },
  [RouteTable.selectSeriesPage]: {
    page: () => import('@/publish/steps/SelectCategoryPage').then((file) => file.SelectCategoryPage),
  },
  [RouteTable.publishDetailPage]: {
    page: withSeriesSettings(() =>
      import('@/publish/steps/PublishSeriesSectionPage').then((file) => file.PublishSeriesSectionPage),
    ),
  },
  [RouteTable.setCoverPage]: {
    page: withSeriesSettings(() =>
      import('@/publish/steps/PublishSeriesSectionPage').then((file) => file.SetSeriesCoverPage),
    ),
  },
  [RouteTable.addSetsPage]: {
    page: withSeriesSettings(() => import('@/publish/steps/AddPackagesPage').then((file) => file.AddPackagesPage)),
  },
  [RouteTable.serviceCrowdPage]: {
    page: withSeriesSettings(() => import('@/publish/steps/ServiceCrowdPage').then((file) => file.ServiceCrowdPage)),
  },
  [RouteTable.bookingSettingPage]: {
    page: withSeriesSettings(() =>
      import('@/publish/steps/BookingSettingsPage').then((file) => file.BookingSettingsPage),
    ),
  },
  [RouteTable.closeQucikReservePage]: {
    page: () => import('@/publish/steps/QuickReserveConfirmPage').then((file) => file.QuickReserveConfirmPage),
  },
  [RouteTable.specialDataSettingPage]: {
    page: withSeriesSettings(() =>
      import('@/publish/steps/BookableCalendarPage').then((file) => file.BookableCalendarPage),
    ),
  },
  [RouteTable.specialDataPricePage]: {
    page: withSeriesSettings(() =>
      import('@/publish/steps/BookableCalendarPage').then((file) => file.SpecialDatePricePage),
    ),
  },
  [RouteTable.addAssembleStationPage]: {
    page: withSeriesSettings(() =>
      import('@/publish/steps/AssembleStationPage').then((file) => file.AssembleStationPage),
    ),
  },

  [RouteTable.cameramanOrderListPage]: {
    page: () => import('@/orders/CameramanOrderListPage').then((file) => file.CameramanOrderListPage),
  },

  [RouteTable.orderPaymentDetail]: {
    page: () => import('@/pay/OrderPaymentDetailPage').then((file) => file.OrderPaymentDetailPage),
    next: RouteTable.paymentSuccess,
  },
  [RouteTable.paymentSuccess]: {
    page: () => import('@/pay/PaymentSuccessPage').then((file) => file.PaymentSuccessPage),
  },
  [RouteTable.paymentFailure]: {
    page: () => import('@/pay/PaymentSuccessPage').then((file) => file.PaymentFailedPage),
  },

  [RouteTable.gatherPicchatPageturesPage]: {
    page: () => import('@/fulfilment/photos/GatherRefinePage').then((file) => file.GatherRefinePage),
  },
  [RouteTable.orderPhotoAlbumPage]: {
    page: () => import('@/fulfilment/photos/OrderPhotoAlbumPage').then((file) => file.OrderPhotoAlbumPage),
  },

  [RouteTable.choosePackagePage]: {
    page: () => import('@/orders/BookingTimePage').then((file) => file.BookingTimePage),
    next: RouteTable.orderPaymentDetail,
  },

  [RouteTable.myAccountPage]: { page: () => import('@/pay/MyAccountPage').then((file) => file.MyAccountPage) },
  [RouteTable.myCommissionPage]: { page: () => import('@/pay/MyAccountPage').then((file) => file.MyCommissionPage) },
  [RouteTable.extractCashPage]: { page: () => import('@/pay/ExtractCashPage').then((file) => file.ExtractCashPage) },
  [RouteTable.extractCommissionPage]: {
    page: () => import('@/pay/ExtractCashPage').then((file) => file.ExtractCommissionPage),
  },
  [RouteTable.extractCashDetailPage]: {
    page: () => import('@/pay/ExtractCashDetailPage').then((file) => file.ExtractCashDetailPage),
  },
  [RouteTable.extractCommissionDetailPage]: {
    page: () => import('@/pay/ExtractCommissionDetailPage').then((file) => file.ExtractCommissionDetailPage),
  },
  [RouteTable.myCouponPage]: { page: () => import('@/pay/MyCouponPage').then((file) => file.MyCouponPage) },

  [RouteTable.customerPlanDetailPage]: {
    page: () => import('@/fulfilment/order/CustomerPlanDetailPage').then((file) => file.CustomerPlanDetailPage),
  },
  [RouteTable.customerSelectPicPage]: {
    page: () => import('@/fulfilment/photos/CustomerSelectPhotoPage').then((file) => file.CustomerSelectPhotoPage),
  },
  [RouteTable.cameramanStayTruingPage]: {
    page: () => import('@/fulfilment/photos/CameristStayTruingPage').then((file) => file.CameristStayTruingPage),
  },
  [RouteTable.cameramanAddPhotoPage]: {
    page: () => import('@/camerist/CameramanAddPhotoPage').then((file) => file.CameramanAddPhotoPage),
  },
  [RouteTable.cameramanUploadWidget]: {
    page: () => import('@/camerist/OriginalUploadPage').then((file) => file.OriginalUploadPage),
  },

  [RouteTable.customerPlanListPage]: {
    page: () => import('@/fulfilment/plans/CustomerPlanListPage').then((file) => file.CustomerPlanListPage),
  },
  [RouteTable.videoStoryPage]: {
    page: () => import('@/fulfilment/plans/VideoStoryPage').then((file) => file.VideoStoryPage),
  },
  [RouteTable.searchOrderResultPage]: {
    page: () => import('@/fulfilment/plans/SearchOrderResultPage').then((file) => file.SearchOrderResultPage),
  },
  [RouteTable.evaluationInfoPage]: {
    page: () => import('@/fulfilment/plans/EvaluationInfoPage').then((file) => file.EvaluationInfoPage),
  },
  [RouteTable.cancelOrderReasonPage]: {
    page: () => import('@/fulfilment/plans/CancelOrderReasonPage').then((file) => file.CancelOrderReasonPage),
  },
  [RouteTable.customerCancelPlanPage]: {
    page: () => import('@/fulfilment/plans/CancelPlanPage').then((file) => file.CancelPlanPage),
  },
  [RouteTable.customerChangePlanPage]: {
    page: () => import('@/fulfilment/plans/CancelPlanPage').then((file) => file.ChangePlanPage),
  },
  [RouteTable.refundSchedulePage]: {
    page: () => import('@/fulfilment/plans/RefundSchedulePage').then((file) => file.RefundSchedulePage),
  },
  [RouteTable.orderAppealPage]: {
    page: () => import('@/fulfilment/plans/OrderAppealPage').then((file) => file.OrderAppealPage),
  },
  [RouteTable.authCameristPage]: {
    page: () => import('@/camerist/CertificationStatusPage').then((file) => file.CertificationStatusPage),
  },
  [RouteTable.cameramanAlbumPage]: {
    page: () => import('@/camerist/CameramanAlbumPage').then((file) => file.CameramanAlbumPage),
  },

  [RouteTable.chatPage]: { page: () => import('@/chat/conversation/ChatPage').then((file) => file.ChatPage) },
  [RouteTable.chatSetting]: {
    page: () => import('@/chat/conversation/ChatSettingsPage').then((file) => file.ChatSettingsPage),
  },
  [RouteTable.chatUserInfo]: {
    page: () => import('@/chat/conversation/ChatUserInfoPage').then((file) => file.ChatUserInfoPage),
  },

  [RouteTable.showMapPage]: { page: () => import('@/map/ShowMapPage').then((file) => file.ShowMapPage) },
  [RouteTable.amapViewPage]: { page: () => import('@/map/AmapViewPage').then((file) => file.AmapViewPage) },
  [RouteTable.addPlacePage]: { page: () => import('@/map/AddPlacePage').then((file) => file.AddPlacePage) },
  [RouteTable.azCitySelectPage]: {
    page: () => import('@/map/AzCitySelectPage').then((file) => file.AzCitySelectPage),
  },

  [RouteTable.chatFocusFriendPage]: {
    page: () => import('@/chat/contacts/ContactsScreen').then((file) => file.ContactsScreen),
  },
  [RouteTable.chatAddFriendPage]: {
    page: () => import('@/chat/contacts/AddFriendPage').then((file) => file.AddFriendPage),
  },
  [RouteTable.untreatedFriendPage]: {
    page: () => import('@/chat/contacts/NewFriendsPage').then((file) => file.NewFriendsPage),
  },
  [RouteTable.customerFriendPage]: {
    page: () => import('@/chat/contacts/MentionPickerList').then((file) => file.MentionPickerList),
  },
  [RouteTable.homeShareChaterSelectPage]: {
    page: () => import('@/chat/contacts/ShareToChatPage').then((file) => file.ShareToChatPage),
  },
  [RouteTable.chatGroupListPage]: {
    page: () => import('@/chat/groups/MyGroupsPage').then((file) => file.MyGroupsPage),
  },
  [RouteTable.chatGroupChatSelectionPage]: {
    page: () => import('@/chat/groups/ContactChooserScreen').then((file) => file.ContactChooserScreen),
  },
  [RouteTable.cameramanFriendPage]: {
    page: () => import('@/chat/groups/GroupStaffSelectPage').then((file) => file.GroupStaffSelectPage),
  },
  [RouteTable.chatSearchPage]: {
    page: () => import('@/chat/search/ChatSearchPage').then((file) => file.ChatSearchPage),
  },
  [RouteTable.chatSearchRecordPage]: {
    page: () => import('@/chat/search/ChatRecordSearchScreen').then((file) => file.ChatRecordSearchScreen),
  },

  [RouteTable.homeWorkStoryCommentDetailPage]: {
    page: () => import('@/article/detail/WorkStoryDetailPage').then((file) => file.WorkStoryDetailPage),
  },
  [RouteTable.articleDetailPage]: {
    page: () => import('@/article/detail/ArticleDetailScreen').then((file) => file.ArticleDetailScreen),
  },
  [RouteTable.homeCommentDetailPage]: {
    page: () => import('@/article/comments/CommentDetailPage').then((file) => file.CommentDetailPage),
  },
  [RouteTable.homeComplaintPage]: {
    page: () => import('@/article/comments/ComplaintPage').then((file) => file.ComplaintPage),
  },
  [RouteTable.inputTextPage]: {
    page: () => import('@/article/comments/InputTextPage').then((file) => file.InputTextPage),
    transition: downToUp,
    isTransparent: true,
  },

  [RouteTable.editSeriesPage]: {
    page: withSeriesSettings(() => import('@/publish/EditSeriesPage').then((file) => file.EditSeriesPage)),
  },
  [RouteTable.copySeriesPage]: { page: () => import('@/publish/CopySeriesPage').then((file) => file.CopySeriesPage) },
  [RouteTable.copyNewSeriesPage]: {
    page: () => import('@/publish/CopyNewSeriesPage').then((file) => file.CopyNewSeriesPage),
  },

  [RouteTable.publishSamplePhotoPage]: {
    page: () => import('@/publish/PublishWorksPage').then((file) => file.PublishWorksPage),
  },
  [RouteTable.bindSeriesPage]: { page: () => import('@/publish/BindSeriesPage').then((file) => file.BindSeriesPage) },
  [RouteTable.evaluationPage]: {
    page: () => import('@/article/publish/EvaluationPublishScreen').then((file) => file.EvaluationPublishScreen),
  },
  [RouteTable.userPublishArticlePage]: {
    page: () => import('@/article/publish/ArticlePublishScreen').then((file) => file.ArticlePublishScreen),
  },
  [RouteTable.saySomethingPage]: {
    page: () => import('@/article/publish/SaySomethingPage').then((file) => file.SaySomethingPage),
  },

  [RouteTable.userHomePage]: { page: () => import('@/user/home/UserHomePage').then((file) => file.UserHomePage) },
  [RouteTable.myFansPage]: { page: () => import('@/user/profile/MyFansPage').then((file) => file.MyFansPage) },
  [RouteTable.myFocusPage]: { page: () => import('@/user/profile/MyFansPage').then((file) => file.MyFocusPage) },
  [RouteTable.aboutUsPage]: { page: () => import('@/user/settings/AboutUsPage').then((file) => file.AboutUsPage) },
  [RouteTable.protocolPage]: { page: () => import('@/user/settings/ProtocolPage').then((file) => file.ProtocolPage) },
  [RouteTable.systemNotificationPage]: {
    page: () => import('@/user/settings/SystemNotificationPage').then((file) => file.SystemNotificationPage),
  },
  [RouteTable.privacySettingPage]: {
    page: () => import('@/user/settings/PrivacySettingsPage').then((file) => file.PrivacySettingsPage),
  },
  [RouteTable.helpAndServicePage]: {
    page: () => import('@/user/settings/HelpAndServicePage').then((file) => file.HelpAndServicePage),
  },
  [RouteTable.feedbackPage]: { page: () => import('@/user/settings/FeedbackPage').then((file) => file.FeedbackPage) },
  [RouteTable.accountSafetyPage]: {
    page: () => import('@/user/settings/AccountSafetyPage').then((file) => file.AccountSafetyPage),
  },
  [RouteTable.securityCenterPage]: {
    page: () => import('@/user/settings/SecurityCenterPage').then((file) => file.SecurityCenterPage),
  },
  [RouteTable.contactUsPage]: {
    page: () => import('@/user/settings/ContactUsPage').then((file) => file.ContactUsPage),
  },

  [RouteTable.adminToolsPage]: { page: () => import('@/admin/AdminToolsPage').then((file) => file.AdminToolsPage) },
  [RouteTable.adminAuthPage]: {
    page: () => import('@/admin/AdminCameristReviewPage').then((file) => file.AdminCameristReviewPage),
  },
  [RouteTable.adminAllowBill]: {
    page: () => import('@/admin/AdminWithdrawalApprovalPage').then((file) => file.AdminWithdrawalApprovalPage),
  },
  [RouteTable.adminFeedBackPage]: {
    page: () => import('@/admin/AdminFeedbackPage').then((file) => file.AdminFeedbackPage),
  },
  [RouteTable.adminJpushWorks]: {
    page: () => import('@/admin/AdminPushWorksPage').then((file) => file.AdminPushWorksPage),
  },
  [RouteTable.adminManagerPage]: {
    page: () => import('@/admin/AdminUserManagePage').then((file) => file.AdminUserManagePage),
  },
  [RouteTable.adminWorksPage]: { page: () => import('@/admin/AdminWorksPage').then((file) => file.AdminWorksPage) },
  [RouteTable.adminSeriesPage]: { page: () => import('@/admin/AdminWorksPage').then((file) => file.AdminSeriesPage) },
  [RouteTable.adminStoryPage]: { page: () => import('@/admin/AdminWorksPage').then((file) => file.AdminStoryPage) },
  [RouteTable.serverCountPage]: {
    page: () => import('@/admin/AdminStatisticsPage').then((file) => file.AdminStatisticsPage),
  },

  [RouteTable.homeInvitationActivityPage]: {
    page: () => import('@/share/HomeInvitationActivityPage').then((file) => file.HomeInvitationActivityPage),
  },
  [RouteTable.userSeriesActivityPage]: {
    page: () => import('@/pay/UserSeriesActivityPage').then((file) => file.UserSeriesActivityPage),
  },

  [RouteTable.searchPage]: {
    page: () => import('@/search/SearchInputPage').then((file) => file.SearchInputPage),
    next: RouteTable.homeDropdownSearchPage,
    transition: downToUp,
  },
  [RouteTable.homeDropdownSearchPage]: {
    page: () => import('@/search/results/SearchResultPage').then((file) => file.SearchResultPage),
    next: RouteTable.seriesDetailPage,
  },
  [RouteTable.homeSearchFilterPage]: {
    page: () => import('@/search/results/SearchFilterPage').then((file) => file.SearchFilterPage),
  },
  [RouteTable.chooseTagsPage]: { page: () => import('@/search/ChooseTagsPage').then((file) => file.ChooseTagsPage) },
  [RouteTable.searchTagsPage]: { page: () => import('@/search/ChooseTagsPage').then((file) => file.SearchTagsPage) },
  [RouteTable.seachOrderPage]: { page: () => import('@/search/OrderSearchPage').then((file) => file.OrderSearchPage) },
}

const isKnown = (name: string): name is RouteName => Object.hasOwn(routes, name)

/** A link from elsewhere, or of another version, may name a page that does not exist. */
export function generateRoute({ name, arguments: args }: RouteArgs): PageLook {
  if (!isKnown(name)) return { page: <EmptyPage />, transition: cupertino, duration: usualDuration(cupertino) }
  const { page, next, transition = cupertino, duration = usualDuration(transition), isTransparent } = routes[name]
  const content = <LoadedPage load={page} args={args} next={next && routes[next].page} />
  return { page: content, transition, duration, isTransparent }
}
