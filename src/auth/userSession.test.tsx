/*
 * Follows a session from login through a restart to its end, with the cookies and the local
 * storage in use and the server replaced by stubs. The setup leaves login cookies but no current
 * user, as a reload does; a restart is imitated by clearing `AppGlobals.currentUser` and calling
 * `applyUserSession` without a user. Many cases make the database, the server or the logout
 * request hang, fail or answer late, so the order of the steps decides the result.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { Answer } from '@/agreed/answers'
import { navigator, PageRouteType } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { startTestPage } from '@/core/startTestPage'
import { ChatBlobDao } from '@/im/database/ChatBlobDao'
import { AppGlobals } from '@/models/AppGlobals'
import { UserProfile } from '@/models/UserProfile'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { login } from '@/net/login'
import { traces } from '@/storage/AccountKeys'
import { DraftStore } from '@/storage/DraftStore'
import { PreferencesStore } from '@/storage/PreferencesStore'
import { PageStack } from '@/ui/visual/AppPageRoute'
import { useWayBack } from './requireLogin'
import { applyUserSession, endUserSession, finishLogout, sessionServices, startUserSession } from './userSession'

/**
 * The punctuation and the emoji in the nickname show that storing and restoring the profile loses
 * no character.
 */
const reply = { username: '100000301', nickname: '小鱼, 和: 猫 🐟', photo: 'files/a.jpg', is_show_camerist: '0' }

/** Sets the cookies, as the server does. */
function signIn(username = reply.username) {
  // biome-ignore lint/suspicious/noDocumentCookie: as the server sets them
  for (const cookie of [`username=${username}`, `Token=token of ${username}`]) document.cookie = `${cookie}; Path=/`
}

beforeEach(() => {
  startTestPage()
  // Code '0' counts as unanswered, so a restore repeats this request until the database supplies
  // the profile or the patience runs out.
  vi.spyOn(ApiClient, 'get').mockResolvedValue(new ApiResponse('0'))
  AppGlobals.currentUser = undefined
  signIn()
})

function Entry({ open }: { open: () => void }) {
  useWayBack(open)
  return null
}

describe('the user session', () => {
  it('is restored at the next start', async () => {
    // Opens the database before: a start waits only a few seconds for it.
    await ChatBlobDao.loadAccountProfile()
    await startUserSession(reply, '12000000301')
    // Only the memory is cleared: cookies, preferences and database keep what the login has
    // stored.
    AppGlobals.currentUser = undefined
    await applyUserSession()
    // The server stub gives no profile, so the phone number must come from the database.
    // `fans_cnt` is missing in `reply` and got its '0' from the defaults in `unmentioned`.
    expect(AppGlobals.currentUser).toMatchObject({ nickname: '小鱼, 和: 猫 🐟', phone: '12000000301', fans_cnt: '0' })
    expect(AppGlobals.chatUserTable).toBe('chat_user_100000301')
  })

  it('starts without the push service', async () => {
    // This rejection must end inside `attempt`, which `startUserSession` does not await.
    sessionServices.setPushTags = () => Promise.reject(new Error('away'))
    await startUserSession(reply, '12000000301')
    expect(AppGlobals.currentUser?.username).toBe('100000301')
  })

  it('keeps what an edit of the profile does not mention', async () => {
    await startUserSession({ ...reply, fans_cnt: '36' }, '12000000301')
    // The merge takes defaults, then the former user, then the new one: `fans_cnt` goes from '0'
    // to '36' and stays, as the edit lacks it, while the nickname becomes '鱼'.
    await applyUserSession(UserProfile.fromJson({ username: '100000301', nickname: '鱼' }))
    expect(AppGlobals.currentUser).toMatchObject({ nickname: '鱼', fans_cnt: '36' })
  })

  // Never settles, so only a time limit in the session code can get past it.
  const silence = () => new Promise<never>(() => {})
  const his = UserProfile.of({ username: '100000301' })
  const told = new ApiResponse('90', { data: his })
  it.each([
    { why: 'the database never opens', stored: silence, answers: [told], user: his },
    { why: 'the server never answers', stored: async () => his, answers: [silence()], user: his },
    {
      why: 'there are no files and the first request fails',
      // `catchError` turns this failure into an empty stream, which leaves the server as the only
      // source: its first reply is '0', and the repeat a second later brings the profile.
      stored: () => Promise.reject(new Error('no files')),
      answers: [new ApiResponse('0'), told],
      user: his,
    },
    {
      why: 'the login has ended',
      // An empty database result is filtered out and the refusal stops the repeats, so both
      // sources finish without an account and the default `undefined` counts.
      stored: async () => undefined,
      answers: [new ApiResponse(Answer.noSuchUser)],
      user: undefined,
    },
    { why: 'neither the database nor the server answers', stored: silence, answers: [silence()], user: his },
  ])('is known after some seconds, unless the login has ended: $why', async ({ stored, answers, user }) => {
    vi.spyOn(ChatBlobDao, 'loadAccountProfile').mockImplementationOnce(stored)
    // Each answer serves one request, in order; later requests fall back to the '0' from the
    // setup.
    for (const answer of answers) vi.mocked(ApiClient.get).mockImplementationOnce(async () => answer)
    vi.useFakeTimers()
    const applied = applyUserSession()
    // Ten seconds exceed the patience of 8000 ms, so even the case without any answer has reached
    // `beginWithName`.
    await vi.advanceTimersByTimeAsync(10_000)
    vi.useRealTimers()
    await applied
    expect(AppGlobals.currentUser?.username).toBe(user?.username)
  })

  it('begins with the user name alone, and gets the profile when a late answer arrives', async () => {
    await startUserSession({ ...reply, is_show_camerist: '1' }, '12000000301')
    AppGlobals.currentUser = undefined
    let answer = (_: UserProfile) => {}
    const late = new Promise<UserProfile>((resolve) => {
      answer = resolve
    })
    vi.spyOn(ChatBlobDao, 'loadAccountProfile').mockReturnValueOnce(late)
    vi.useFakeTimers()
    const applied = applyUserSession()
    await vi.advanceTimersByTimeAsync(10_000)
    vi.useRealTimers()
    await applied
    // These values come from the marks in the preferences. The login as '1' left no customer mark,
    // and the missing `hpd` became '0', which marked the account as having no password.
    expect(AppGlobals.currentUser).toMatchObject({ username: '100000301', is_show_camerist: '1', hpd: '0' })
    // The late profile is still taken because the cookies name the same account and the
    // provisional user is still the current one.
    answer(UserProfile.of({ ...reply, fans_cnt: '36' }))
    await vi.waitFor(() => expect(AppGlobals.currentUser).toMatchObject({ nickname: reply.nickname, fans_cnt: '36' }))
  })

  it('is that of a user who signs in while the app still looks for the expired one', async () => {
    let open = () => {}
    const slowly = new Promise<undefined>((resolve) => {
      open = () => resolve(undefined)
    })
    vi.spyOn(ChatBlobDao, 'loadAccountProfile').mockReturnValueOnce(slowly)
    vi.mocked(ApiClient.get).mockResolvedValueOnce(new ApiResponse(Answer.noSuchUser))
    // Runs up to its first wait at once, so it has read the old user name before `signIn` changes
    // the cookies.
    const applied = applyUserSession()
    signIn('100000201')
    await startUserSession({ ...reply, username: '100000201' }, '12000000201')
    // Only now does the old restore finish, without an account. `??=` must then leave the new user
    // in place.
    open()
    await applied
    expect(AppGlobals.currentUser?.username).toBe('100000201')
  })

  it('ends at once and only once, however many replies report it, and deletes its data', async () => {
    await startUserSession(reply, '12000000301')
    navigator.push(RouteTable.securityCenterPage)
    sessionServices.dropUploads = vi.fn(async () => {})
    // Awaits nothing without `loggedOut`, so the session has ended before the next call begins.
    // That one still drops the uploads, but returns before it would tell the server or navigate
    // again.
    endUserSession()
    endUserSession({ loggedOut: '100000301' })
    expect(sessionServices.dropUploads).toHaveBeenCalledWith('100000301')
    expect(navigator.pages.map((page) => page.name)).toEqual([RouteTable.loginMobilePage])
    expect(AppGlobals.currentUser).toBeUndefined()
    expect(ApiClient.currentUsername()).toBeUndefined()
    expect(await ChatBlobDao.loadAccountProfile()).toBeUndefined()
  })

  it.each([
    { who: 'the same account', next: '100000301', times: 1 },
    { who: 'no other account', next: '100000201', times: 0 },
  ])('reopens the last page after an expired login for $who', async ({ next, times }) => {
    const open = vi.fn()
    const look = { transition: PageRouteType.fade, duration: 0 }
    navigator.start(({ name }) => ({ ...look, page: name === RouteTable.mainTabPage && <Entry open={open} /> }), '/')
    // `useWayBack` registers in an effect, so the page has to be rendered before the session ends.
    await render(<PageStack />)
    await startUserSession(reply, '12000000301')
    endUserSession()
    const login = navigator.top?.settings.arguments as { comeBack: () => unknown }
    // The way back compares this name with the one noted when the session ended: 100000301 matches
    // and reopens the page, 100000201 does not.
    AppGlobals.currentUser = UserProfile.of({ username: next })
    login.comeBack()
    expect(open).toHaveBeenCalledTimes(times)
  })

  it.each([
    { line: 'a good', answer: async () => ({}) },
    { line: 'a dead', answer: silence },
  ])(
    'logs out over $line network after uploads and drafts were dropped, and before the cookies are deleted',
    async ({ answer }) => {
      await startUserSession(reply, '12000000301')
      DraftStore.write('profile', { nickname: '鱼' })
      PreferencesStore.putStringList(traces.of('searches'), ['西湖'])
      const dropped = vi.fn(async (_account: string) => {})
      sessionServices.dropUploads = dropped
      // Shortens the limit a hundredfold, from 5000 ms to 50 ms, so that the dead network is given
      // up quickly in real time.
      const timeout = vi.spyOn(AbortSignal, 'timeout').mockImplementation((limit) => {
        const abort = new AbortController()
        setTimeout(() => abort.abort(), limit / 100)
        return abort.signal
      })
      // A failure in here would only be logged.
      let found = {}
      // Notes the state at the moment of the request: uploads and drafts must be gone already,
      // while the cookies must still be there for the server to know the account.
      vi.spyOn(ApiClient, 'request').mockImplementation((_method, _path, _body, { signal } = {}) => {
        const [[uploadsOf] = []] = dropped.mock.calls
        found = { uploadsOf, draft: DraftStore.read('profile'), account: ApiClient.currentUsername() }
        // As a page does that gets a late answer.
        DraftStore.write('profile', { nickname: '鱼' })
        // With the dead network, only the abort signal ends this race.
        return Promise.race([answer(), new Promise((_, reject) => signal?.addEventListener('abort', reject))])
      })
      await endUserSession({ loggedOut: '100000301' })
      expect(found).toEqual({ uploadsOf: '100000301', draft: undefined, account: '100000301' })
      expect(timeout).toHaveBeenCalledWith(5000)
      expect(ApiClient.currentUsername()).toBeUndefined()
      expect(navigator.pages.map((page) => page.name)).toEqual([RouteTable.loginMobilePage])
      // The key from `traces.of` depends on the current user, so each account is made current
      // before its searches are read. They outlast the logout, but another account does not see
      // them.
      const searchesOf = (username: string) => {
        AppGlobals.currentUser = UserProfile.of({ username })
        return PreferencesStore.getStringList(traces.of('searches'))
      }
      expect(['100000201', '100000301'].map(searchesOf)).toEqual([[], ['西湖']])
      // The draft written during the request is gone too, because `leave` drops drafts a second
      // time after it.
      expect(DraftStore.read('profile')).toBeUndefined()
    },
  )

  it.each([
    { event: 'the app was closed during it', answer: silence },
    { event: 'a late answer has renewed the cookies', answer: async () => ({}) },
  ])('finishes a logout at the next start if $event, and does nothing otherwise', async ({ answer }) => {
    await startUserSession(reply, '12000000301')
    // Without the mark of an ended login, this must leave the session alone.
    await finishLogout()
    expect(ApiClient.currentUsername()).toBe('100000301')
    vi.spyOn(ApiClient, 'request').mockImplementationOnce(answer).mockResolvedValue({})
    const ended = endUserSession({ loggedOut: '100000301' })
    // The silent request never returns, so awaiting it would hang the test. The mark has been
    // stored before the request, which is all the next start needs.
    if (answer !== silence) await ended
    // Sets the same token again, so its last eight characters, '00000301', still equal the stored
    // mark.
    signIn()
    // As a reload does.
    login.take()
    await finishLogout()
    expect([ApiClient.currentUsername(), AppGlobals.currentUser]).toEqual([undefined, undefined])
  })

  it('keeps a new login of an account whose last logout was interrupted', async () => {
    await startUserSession(reply, '12000000301')
    vi.spyOn(ApiClient, 'request').mockReturnValueOnce(silence())
    endUserSession({ loggedOut: '100000301' })
    // The cookies are unchanged, so the token still fits the mark; the login survives only because
    // `startUserSession` removes that mark.
    await startUserSession(reply, '12000000301')
    await finishLogout()
    expect(ApiClient.currentUsername()).toBe('100000301')
  })

  it('keeps a login whose token the page cannot read', async () => {
    await startUserSession(reply, '12000000301')
    // biome-ignore lint/suspicious/noDocumentCookie: a server may hide it from scripts
    document.cookie = 'Token=; Path=/; Max-Age=0'
    // Mark and token are both missing now. Two missing values must not pass for a match, which the
    // check of `left` in `finishLogout` prevents.
    await finishLogout()
    expect(ApiClient.currentUsername()).toBe('100000301')
  })
})
