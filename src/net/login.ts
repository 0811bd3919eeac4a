/*
 * One browser, one login
 *
 * The login consists of two cookies, which the browser keeps and sends by itself. All its windows share them, also those at another
 * port. So a page cannot choose for which user it sends a request: once another user has signed in, it sends nothing.
 */

const cookie = (name: string) =>
  globalThis.document?.cookie
    .split('; ')
    .find((entry) => entry.startsWith(`${name}=`))
    ?.slice(name.length + 1)

/** The requests that are running: the function that cancels one, and the token that it was sent with. */
export const running = new Map<(reason: 'signedOut') => void, string | undefined>()

/** Any answer may renew the cookies of its own login. So a late one would bring back a login that has ended, or replace the next one. */
function cancelEarlierRequests() {
  for (const [giveUp, token] of running) if (token && token !== login.token()) giveUp('signedOut')
}

export const login = {
  username: () => cookie('username'),
  token: () => cookie('Token'),

  /** The user of this page: the one signed in when it was loaded, or who has logged in here since. `undefined`: a guest. */
  speaker: cookie('username'),

  /** Reloads the page for the user who is signed in now. src/app/connectServices.ts fills it. */
  beginAnew: (): void => {},

  /** Ends the session of this page. src/app/connectServices.ts fills it. */
  end: (): void => {},

  /**
   * The same as `isOurs`, for what sends no requests that the server could refuse, such as an open chat. It is also false after
   * another window has signed out, and then ends the session here.
   */
  isAlive(): boolean {
    if (!login.speaker || login.username() !== undefined) return login.isOurs()
    // While this page itself logs out, the cookies disappear a moment before the answer is read.
    if (running.size === 0) login.end()
    return false
  },

  /** Ask it before anything is sent. False: another window has signed in another user, and this page reloads. */
  isOurs(): boolean {
    const present = login.username()
    if (present === undefined || present === login.speaker) return true
    // While a guest logs in on this page, the cookies appear a moment before the answer is read.
    if (!login.speaker && running.size > 0) return true
    login.beginAnew()
    return false
  },

  /** Call it after each login. It cancels the requests of the login before. */
  take() {
    login.speaker = login.username()
    cancelEarlierRequests()
  },

  /** Signs out on this device, whether or not the server can be reached, and cancels the requests of that login. */
  forget() {
    if (!login.isOurs()) return
    login.speaker = undefined
    // biome-ignore lint/suspicious/noDocumentCookie: the Cookie Store is missing on plain http and answers late
    for (const name of ['username', 'Token']) document.cookie = `${name}=; Path=/; Max-Age=0`
    cancelEarlierRequests()
  },
}
