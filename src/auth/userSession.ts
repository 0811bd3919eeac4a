import { AppEvent, QVAppEventType } from '@/core/AppEventBloc'
import { attempt } from '@/core/attempt'
import { RefreshEvent } from '@/core/bloc/events'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { ChatBlobDao } from '@/im/database/ChatBlobDao'
import { AppGlobals } from '@/models/AppGlobals'
import { ChatConversation } from '@/models/ChatConversation'
import { Relation } from '@/models/Relation'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient } from '@/net/ApiClient'
import { NotificationSettings, SystemSettingsStore } from '@/storage/SystemSettingsStore'
import { clearLoginTypeMarks } from './loginType'

/** What a session starts and ends in other services. `src/app/connectServices.ts` hands them in. */
export const sessionServices = {
  connectChat: (_start: { isLogin: boolean }) => {},
  closeChat: () => {},
  setPushTags: async (_tags: string[]) => {},
  bindPushDevice: async () => {},
  endPush: async () => {},
  /** Each account sees and sends its own uploads. */
  goOnWithUploads: async () => {},
  dropUploads: async (_account: string) => {},
}

/** After each successful login; `data` is the server's answer to it. */
export async function startUserSession(data: unknown, mobile: string) {
  AppGlobals.sessionExpiredHandled = false
  const user = UserProfile.fromJson(data)
  user.phone = mobile
  user.username = ApiClient.currentUsername() ?? user.username
  user.localType = user.is_show_camerist ?? '0'
  await applyUserSession(user)
  sessionServices.connectChat({ isLogin: true })
  // Neither awaited nor needed: a push service that is away must not keep anybody from logging in.
  const mode = { '0': 'consumer', '1': 'camerist' }[user.localType]
  if (mode) attempt('setPushTags', () => sessionServices.setPushTags(['all', mode]))
  attempt('bindPushDevice', sessionServices.bindPushDevice)
  attempt('goOnWithUploads', sessionServices.goOnWithUploads)
  clearLoginTypeMarks()
}

/** What a profile keeps when a change did not mention it. */
const unmentioned = {
  localType: '0',
  username: '',
  photo_url: '',
  nickname: '',
  is_show_camerist: '0',
  liked_cnt: '0',
  focus_cnt: '0',
  fans_cnt: '0',
  score: 0,
  hpd: '0',
  location: '',
  allow_fans_comment_me: '0',
  allow_my_focus_at_me: '0',
  dont_recommend_to_addr_book: '0',
  real_name: '',
  email: '',
  birth: '',
  gender: '0',
  alipayAccount: '',
} satisfies Partial<UserProfile>

/** Makes a user the current one, or restores the one of the last start, and prepares what depends on him. */
export async function applyUserSession(user?: UserProfile) {
  if (user) {
    const before: Partial<UserProfile> = AppGlobals.currentUser ?? {}
    Object.assign(user, { ...unmentioned, ...given(before), ...given(user) })
    AppGlobals.currentUser = user
  }
  const current = AppGlobals.currentUser
  if (current) keepAccount(current)
  else AppGlobals.currentUser = await restoreAccount()
  AppGlobals.notificationSettings = NotificationSettings.fromJson(SystemSettingsStore.load())

  if (!AppGlobals.currentUser) return
  const { username, nickname, photo_url } = AppGlobals.currentUser
  AppGlobals.switchTablesTo(username ?? '')
  AppGlobals.ownConversation ??= ChatConversation.of({ username, relation: Relation.self, role: 'account' })
  Object.assign(AppGlobals.ownConversation, { nickname, photo_url })
}

const given = (user: Partial<UserProfile>): Partial<UserProfile> =>
  Object.fromEntries(
    Object.keys(unmentioned)
      .map((key) => [key, user[key as keyof typeof unmentioned]])
      .filter(([, value]) => value !== undefined),
  )

/**
 * The stored account, as long as the browser holds the login of the same user. Where nothing can be stored, as over plain
 * http, the server is asked who that is.
 */
async function restoreAccount(): Promise<UserProfile | undefined> {
  const username = ApiClient.currentUsername()
  if (!username) return undefined
  const stored = await ChatBlobDao.loadAccountProfile().catch(() => undefined)
  if (stored?.username === username) return stored
  const { data } = await ApiClient.get('/usr/center/')
  if (!data) return undefined
  const account = UserProfile.fromJson(data)
  keepAccount(account)
  return account
}

/** For the next start. Not awaited: at a first login the database itself is still on its way, on a slow line for long. */
function keepAccount(account: UserProfile) {
  attempt('saveAccountProfile', () => ChatBlobDao.saveAccountProfile(account))
}

interface SessionEnd {
  /** The account of a person who has logged out himself: what it has not sent yet is dropped, else it waits for him. */
  loggedOut?: string
}

let ending: Promise<void> | undefined

/**
 * After a logout, a new password, or a reply that says that nobody is signed in: once, however many replies say so. For
 * each of them it resolves at the login page, where it can be told why.
 */
export async function endUserSession({ loggedOut }: SessionEnd = {}) {
  // An upload on its way may have noticed the logout before.
  if (loggedOut) await attempt('dropUploads', () => sessionServices.dropUploads(loggedOut))
  if (!AppGlobals.sessionExpiredHandled) {
    AppGlobals.sessionExpiredHandled = true
    ending = goToLogin()
  }
  await ending
}

async function goToLogin() {
  await attempt('clearUserSession', clearUserSession)
  attempt('goOnWithUploads', sessionServices.goOnWithUploads)
  navigator.pushAndRemoveUntil(RouteTable.loginMobilePage, () => false)
}

export async function clearUserSession() {
  sessionServices.closeChat()
  // Not awaited: without a network the user still gets out.
  attempt('endPush', sessionServices.endPush)
  ApiClient.forgetLogin()
  AppGlobals.currentChatUser = undefined
  AppGlobals.ownConversation = undefined
  AppGlobals.currentUser = undefined
  AppGlobals.appEventBloc.badges.next({})
  navigator.mainTab = 0
  AppGlobals.appEventBloc.add(new AppEvent({ type: QVAppEventType.none }))
  AppGlobals.messageCenterBloc?.add(new RefreshEvent())
  AppGlobals.unreadSessions = 0
  AppGlobals.unreadInteractions = 0
  AppGlobals.unreadNotices = 0
  await ChatBlobDao.deleteAccountProfile()
}
