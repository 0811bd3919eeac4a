import { catchError, defer, EMPTY, filter, firstValueFrom, from, map, merge, repeat, takeWhile, tap } from 'rxjs'
import { attempt } from '@/core/attempt'
import { eventBus, ProfileChangedEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { within } from '@/core/within'
import { ChatBlobDao } from '@/im/database/ChatBlobDao'
import { AppGlobals } from '@/models/AppGlobals'
import { badges } from '@/models/mainTabs'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient } from '@/net/ApiClient'
import { login } from '@/net/login'
import { takeSharedNames, traces } from '@/storage/AccountKeys'
import { applicationDraft, DraftStore } from '@/storage/DraftStore'
import { PreferencesStore } from '@/storage/PreferencesStore'
import { NotificationSettings, SystemSettingsStore } from '@/storage/SystemSettingsStore'
import { guestMark } from './enterAsGuest'
import { guestBackgrounds } from './guestBackgrounds'
import { wayBack } from './requireLogin'

/** In milliseconds. So long a start waits to learn who is signed in. */
const patience = 8000
const pauseBetweenTries = 1000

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
  login.take()
  // The answer to a logout may have come when its page was gone: this login is not the one to end.
  PreferencesStore.remove(leavingKey)
  AppGlobals.sessionExpiredHandled = false
  const user = UserProfile.fromJson(data)
  user.phone = mobile
  user.username = ApiClient.currentUsername() ?? user.username
  user.localType = user.is_show_camerist ?? '0'
  await applyUserSession(user)
  DraftStore.takeOver()
  traces.takeOver()
  sessionServices.connectChat({ isLogin: true })
  // Neither awaited nor needed: a push service that is away must not keep anybody from logging in.
  const mode = { '0': 'consumer', '1': 'camerist' }[user.localType]
  if (mode) attempt('setPushTags', () => sessionServices.setPushTags(['all', mode]))
  attempt('bindPushDevice', sessionServices.bindPushDevice)
  attempt('goOnWithUploads', sessionServices.goOnWithUploads)
  guestMark.remove()
  guestBackgrounds.forget()
}

/**
 * Who the user is by now: an approved photographer becomes one on this phone, and at no other moment. False: there was no
 * answer, or he is not signed in any more.
 */
export async function renewUserSession(): Promise<boolean> {
  const username = AppGlobals.currentUser?.username
  const response = await ApiClient.post('/usr/fresh_login/')
  if (!response.ok || !username || AppGlobals.currentUser?.username !== username) return false
  const user = UserProfile.fromJson(response.data)
  await applyUserSession(Object.assign(user, { username, is_show_camerist: '1', localType: '1' }))
  attempt('setPushTags', () => sessionServices.setPushTags(['all', 'camerist']))
  eventBus.fire(new ProfileChangedEvent('1'))
  return true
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
} satisfies Partial<UserProfile>

/** Makes a user the current one, or restores the one of the last start, and prepares what depends on him. */
export async function applyUserSession(user?: UserProfile) {
  if (user) {
    const before: Partial<UserProfile> = AppGlobals.currentUser ?? {}
    Object.assign(user, { ...unmentioned, ...given(before), ...given(user) })
    AppGlobals.currentUser = user
    if (user.is_show_camerist === '1') DraftStore.write(applicationDraft, undefined)
  }
  if (AppGlobals.currentUser) keepAccount(AppGlobals.currentUser)
  else AppGlobals.currentUser = await restoreAccount()
  takeSharedNames()
  AppGlobals.notificationSettings = NotificationSettings.fromJson(SystemSettingsStore.load())

  if (AppGlobals.currentUser) AppGlobals.switchTablesTo(AppGlobals.currentUser.username ?? '')
}

/** He may have a new name or face, also from another phone: what shows the signed-in user here goes by the record of this one. */
export async function learnProfile({ username, nickname, photo_url, location }: Partial<UserProfile>) {
  const user = AppGlobals.currentUser
  if (!user || user.username !== username) return
  const learned = given({ nickname, photo_url, location })
  const isNew = Object.entries(learned).some(([key, value]) => user[key as keyof UserProfile] !== value)
  if (isNew) await applyUserSession(Object.assign(user, learned))
}

const given = (user: Partial<UserProfile>): Partial<UserProfile> =>
  Object.fromEntries(
    Object.keys(unmentioned)
      .map((key) => [key, user[key as keyof typeof unmentioned]])
      .filter(([, value]) => value !== undefined),
  )

/**
 * The account whose login the browser holds. On a slow line the database that keeps it comes late, and over plain http it
 * keeps nothing: the server is asked at the same time, and again while it cannot be reached. The first to name him counts.
 */
async function restoreAccount(): Promise<UserProfile | undefined> {
  const username = ApiClient.currentUsername()
  if (!username) return undefined
  // The session may end meanwhile.
  const isSignedIn = () => ApiClient.currentUsername() === username
  const stored = from(ChatBlobDao.loadAccountProfile())
  const told = defer(() => ApiClient.get('/usr/center/')).pipe(
    repeat({ delay: pauseBetweenTries }),
    takeWhile((response) => response.isUnanswered && isSignedIn(), true),
    filter((response) => response.ok),
    map(({ data }) => asKnownHere(UserProfile.fromJson(data))),
    tap(keepAccount),
  )
  const answers = merge(...[stored, told].map((source) => source.pipe(catchError(() => EMPTY))))
  const isHis = (account?: UserProfile) => account?.username === username && isSignedIn()
  const account = firstValueFrom(answers.pipe(filter(isHis)), { defaultValue: undefined })
  return within(patience, account).catch(() => (isSignedIn() ? beginWithName(username, account) : undefined))
}

/** Who is signed in gets in, however bad the line is. His name and his mode are enough for it, and the rest follows. */
function beginWithName(username: string, account: Promise<UserProfile | undefined>): UserProfile {
  const user = UserProfile.of({ username, is_show_camerist: isCustomerHere(username) ? '0' : '1' })
  account.then(async (known) => {
    if (!known || AppGlobals.currentUser !== user) return
    await applyUserSession(Object.assign(known, { localType: user.localType }))
  })
  return user
}

/** Who was a customer on this phone. */
const customerKey = 'customer'
const isCustomerHere = (username?: string) => PreferencesStore.getString(customerKey) === username

/** The server knows a photographer as soon as he is approved. Here he stays a customer until he has read it. */
function asKnownHere(account: UserProfile): UserProfile {
  if (isCustomerHere(account.username)) account.is_show_camerist = '0'
  return account
}

/** For the next start. Not awaited: at a first login the database itself is still on its way, on a slow line for long. */
function keepAccount(account: UserProfile) {
  PreferencesStore.putString(customerKey, account.is_show_camerist === '1' ? undefined : account.username)
  attempt('saveAccountProfile', () => ChatBlobDao.saveAccountProfile(account))
}

/** The account that is logging out: the app may be closed before the cookies are gone. */
const leavingKey = 'loggingOut'

/** What a logout deletes and tells the server, as long as the cookies are there. The caller deletes them at once. */
async function leave(account: string) {
  PreferencesStore.putString(leavingKey, account)
  attempt('dropUploads', () => sessionServices.dropUploads(account))
  DraftStore.forget(account)
  if (!AppGlobals.sessionExpiredHandled) await attempt('logout', tellServer)
  PreferencesStore.putString(leavingKey, undefined)
}

/** At a start: a logout that was broken off comes to its end. */
export async function finishLogout() {
  const account = PreferencesStore.getString(leavingKey)
  if (!account || account !== ApiClient.currentUsername()) return
  await leave(account)
  clearUserSession()
}

/** Behind the uploads, or one of them would say that the login has expired, and as long as the cookies are there. */
const tellServer = () => {
  // An answer that comes later would take the cookies of the next login.
  const signal = AbortSignal.timeout(5000)
  return ApiClient.request('post', '/usr/logout/', {}, { signal })
}

interface SessionEnd {
  /** The account of a person who has logged out himself: what it has not sent yet is dropped, else it waits for him. */
  loggedOut?: string
}

/**
 * After a logout, a new password, or a reply that says that nobody is signed in: once, however many replies say so. The
 * login page is there at once; what the phone has to forget goes behind it.
 */
export async function endUserSession({ loggedOut }: SessionEnd = {}) {
  if (!login.isOurs()) return
  // An upload on its way may have noticed the logout before.
  if (loggedOut) await leave(loggedOut)
  if (AppGlobals.sessionExpiredHandled) return
  AppGlobals.sessionExpiredHandled = true
  const comeBack = loggedOut ? undefined : wayBackFor(AppGlobals.currentUser?.username)
  attempt('clearUserSession', clearUserSession)
  attempt('goOnWithUploads', sessionServices.goOnWithUploads)
  navigator.pushAndRemoveUntil(RouteTable.loginMobilePage, () => false, { comeBack })
}

/** Whose session has ended by itself goes on where he was. What he was looking at is no business of another account. */
function wayBackFor(account: string | undefined) {
  const comeBack = wayBack()
  return () => AppGlobals.currentUser?.username === account && comeBack?.()
}

function clearUserSession() {
  sessionServices.closeChat()
  // Not awaited: without a network the user still gets out.
  attempt('endPush', sessionServices.endPush)
  login.forget()
  // The login page is the only one by now.
  guestMark.remove()
  AppGlobals.currentChatUser = undefined
  AppGlobals.currentUser = undefined
  badges.next({})
  navigator.mainTab = 0
  attempt('deleteAccountProfile', ChatBlobDao.deleteAccountProfile)
}
