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
import { guestMark } from '@/storage/guestMark'
import { PreferencesStore } from '@/storage/PreferencesStore'
import { NotificationSettings, SystemSettingsStore } from '@/storage/SystemSettingsStore'
import { guestBackgrounds } from './guestBackgrounds'
import { wayBack } from './requireLogin'

/** In milliseconds: how long the app waits at its start for the profile of the signed-in user. */
const patience = 8000
const pauseBetweenTries = 1000

/** Functions of other services that a session calls at its start and end. `src/app/connectServices.ts` sets them. */
export const sessionServices = {
  connectChat: (_start: { isLogin: boolean }) => {},
  closeChat: () => {},
  setPushTags: async (_tags: string[]) => {},
  bindPushDevice: async () => {},
  endPush: async () => {},
  /** Switches to the uploads of the present account, and resumes them. */
  goOnWithUploads: async () => {},
  dropUploads: async (_account: string) => {},
}

/** After each successful login; `data` is the server's answer to it. */
export async function startUserSession(data: unknown, mobile: string) {
  login.take()
  // A server may give the account the same token again: the next start would take this login for the one that has ended.
  PreferencesStore.remove(leftKey)
  AppGlobals.sessionExpiredHandled = false
  const user = UserProfile.fromJson(data)
  user.phone = mobile
  user.username = ApiClient.currentUsername() ?? user.username
  user.localType = user.is_show_camerist ?? '0'
  await applyUserSession(user)
  DraftStore.takeOver()
  traces.takeOver()
  sessionServices.connectChat({ isLogin: true })
  // Not awaited: the login must work even if the push service does not answer.
  const mode = { '0': 'consumer', '1': 'camerist' }[user.localType]
  if (mode) attempt('setPushTags', () => sessionServices.setPushTags(['all', mode]))
  attempt('bindPushDevice', sessionServices.bindPushDevice)
  attempt('goOnWithUploads', sessionServices.goOnWithUploads)
  guestMark.remove()
  guestBackgrounds.forget()
}

/**
 * Loads the profile of a newly approved photographer, and makes the user a photographer on this phone. Call it when the user has read
 * the approval. False: there was no answer, or the user has logged out meanwhile.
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

/** Fields that keep their value if a new profile lacks them, with their defaults. */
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

/** Makes a user the current one, or restores the one of the last start, and prepares what depends on the user. */
export async function applyUserSession(user?: UserProfile) {
  if (user) {
    const before: Partial<UserProfile> = AppGlobals.currentUser ?? {}
    Object.assign(user, { ...unmentioned, ...given(before), ...given(user) })
    AppGlobals.currentUser = user
    if (user.is_show_camerist === '1') DraftStore.write(applicationDraft, undefined)
  }
  if (AppGlobals.currentUser) keepAccount(AppGlobals.currentUser)
  else {
    const restored = await restoreAccount()
    // Another user may have signed in meanwhile, if the stored login had expired.
    AppGlobals.currentUser ??= restored
  }
  takeSharedNames()
  AppGlobals.notificationSettings = NotificationSettings.fromJson(SystemSettingsStore.load())

  if (AppGlobals.currentUser) AppGlobals.switchTablesTo(AppGlobals.currentUser.username ?? '')
}

/** Updates the signed-in user's name, avatar and place, which may have changed on another phone. Pages read them from `AppGlobals`. */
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
 * The account to which the browser's cookies belong. Its profile is read from the local database and from the server at the same time,
 * and the first answer counts: on a slow network the database loads late, and over plain http it stores nothing. The request is
 * repeated while the server cannot be reached.
 */
async function restoreAccount(): Promise<UserProfile | undefined> {
  const username = ApiClient.currentUsername()
  if (!username) return undefined
  // The session may end while the profile is being loaded.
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
  const isSameAccount = (account?: UserProfile) => account?.username === username && isSignedIn()
  const account = firstValueFrom(answers.pipe(filter(isSameAccount)), { defaultValue: undefined })
  return within(patience, account).catch(() => (isSignedIn() ? beginWithName(username, account) : undefined))
}

/** Starts with what `keepAccount` has marked, so that a signed-in user gets in on any network. The profile follows when it arrives. */
function beginWithName(username: string, account: Promise<UserProfile | undefined>): UserProfile {
  const user = UserProfile.of({
    username,
    is_show_camerist: isMarked(customerKey, username) ? '0' : '1',
    hpd: isMarked(noPasswordKey, username) ? '0' : '1',
  })
  account.then(async (known) => {
    if (!known || AppGlobals.currentUser !== user) return
    await applyUserSession(Object.assign(known, { localType: user.localType }))
  })
  return user
}

/**
 * The phone remembers under these keys that the account was a customer here, and that it had no password. The value is its user name, so
 * that neither counts for another account.
 */
const customerKey = 'customer'
const noPasswordKey = 'no password'
const isMarked = (key: string, username?: string) => PreferencesStore.getString(key) === username

/** A newly approved photographer stays a customer on this phone until the user has read the approval. The server does not wait for that. */
function asKnownHere(account: UserProfile): UserProfile {
  if (isMarked(customerKey, account.username)) account.is_show_camerist = '0'
  return account
}

/** Stores the profile for the next start. Not awaited: at a first login, the database itself may still be loading. */
function keepAccount(account: UserProfile) {
  const { username, is_show_camerist, hpd } = account
  PreferencesStore.putString(customerKey, is_show_camerist === '1' ? undefined : username)
  PreferencesStore.putString(noPasswordKey, hpd === '0' ? username : undefined)
  attempt('saveAccountProfile', () => ChatBlobDao.saveAccountProfile(account))
}

/**
 * Holds the mark of the login that the user has ended last. If the next start finds that login in the cookies, it finishes the logout: the
 * app was closed before they were deleted, or a late answer to another window has renewed them.
 */
const leftKey = 'loggingOut'
/** The end of the token: all of it would still open the account if the server has not heard of the logout. */
const loginMark = () => ApiClient.currentToken()?.slice(-8)

/** The part of a logout that needs the cookies: drops uploads and drafts, and tells the server. The caller then deletes the cookies. */
async function leave(account: string) {
  PreferencesStore.putString(leftKey, loginMark())
  const drop = () => {
    attempt('dropUploads', () => sessionServices.dropUploads(account))
    DraftStore.forget(account)
  }
  drop()
  if (AppGlobals.sessionExpiredHandled) return
  await attempt('logout', tellServer)
  // Answers that were still on their way may have written drafts and begun uploads meanwhile.
  drop()
}

/** Called at the start: finishes the last logout if that login is still there. */
export async function finishLogout() {
  const account = ApiClient.currentUsername()
  const left = PreferencesStore.getString(leftKey)
  if (!account || !left || loginMark() !== left) return
  await leave(account)
  clearUserSession()
}

/**
 * Logs out on the server. Call it after the uploads have stopped, else one of them reports an expired login, and before the cookies are
 * deleted: it needs them.
 */
const tellServer = () => {
  // Without a limit, a late answer could delete the cookies of the next login.
  const signal = AbortSignal.timeout(5000)
  return ApiClient.request('post', '/usr/logout/', {}, { signal })
}

interface SessionEnd {
  /** The account, if the user has logged out: its unsent uploads are dropped. If the session has ended by itself, they wait. */
  loggedOut?: string
}

/**
 * Ends the session after a logout, a new password, or a reply that the login has expired. Many replies may say so: only the first
 * counts. The login page opens at once, while the data of the session is deleted in the background.
 */
export async function endUserSession({ loggedOut }: SessionEnd = {}) {
  if (!login.isOurs()) return
  // Also if a running upload has noticed the end of the session first: the account's drafts and uploads still have to go.
  if (loggedOut) await leave(loggedOut)
  if (AppGlobals.sessionExpiredHandled) return
  AppGlobals.sessionExpiredHandled = true
  const comeBack = loggedOut ? undefined : wayBackFor(AppGlobals.currentUser?.username)
  attempt('clearUserSession', clearUserSession)
  attempt('goOnWithUploads', sessionServices.goOnWithUploads)
  navigator.pushAndRemoveUntil(RouteTable.loginMobilePage, () => false, { comeBack })
}

/** Reopens the present page after the next login, but only for the same account: another one must not see it. */
function wayBackFor(account: string | undefined) {
  const comeBack = wayBack()
  return () => AppGlobals.currentUser?.username === account && comeBack?.()
}

function clearUserSession() {
  sessionServices.closeChat()
  // Not awaited: the logout must work without a network, too.
  attempt('endPush', sessionServices.endPush)
  login.forget()
  // Without the guest mark, the login page has no way back: it becomes the only page.
  guestMark.remove()
  AppGlobals.currentChatUser = undefined
  AppGlobals.currentUser = undefined
  badges.next({})
  navigator.mainTab = 0
  attempt('deleteAccountProfile', ChatBlobDao.deleteAccountProfile)
}
