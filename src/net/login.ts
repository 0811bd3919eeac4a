/*
 * One browser, one login
 *
 * The login lives in two cookies, which the browser keeps and sends by itself. All its windows share them, also those of the
 * other port. So a page cannot choose in whose name it asks: it stays silent once that is somebody else than its user.
 */

const cookie = (name: string) =>
  globalThis.document?.cookie
    .split('; ')
    .find((entry) => entry.startsWith(`${name}=`))
    ?.slice(name.length + 1)

/** What is on its way: how to give it up, and the login that it went out with. */
export const running = new Map<(reason: 'signedOut') => void, string | undefined>()

export const login = {
  username: () => cookie('username'),
  token: () => cookie('Token'),

  /** Whom this page speaks for: who was signed in when it began, or has logged in here since. Nobody: a guest. */
  speaker: cookie('username'),

  /** Begins the page anew, for whoever is signed in now. src/app/connectServices.ts fills it. */
  beginAnew: (): void => {},

  /** Ends the session of this page. src/app/connectServices.ts fills it. */
  end: (): void => {},

  /**
   * For what goes on without a request that the server could refuse, as a chat. False, too, where another window has signed out:
   * then the session ends here as well.
   */
  isAlive(): boolean {
    if (!login.speaker || login.username() !== undefined) return login.isOurs()
    // The answer to a logout of this page takes the cookies a moment before it is read.
    if (running.size === 0) login.end()
    return false
  },

  /** Ask it before anything leaves. False: another window has signed in somebody else, and this page begins anew. */
  isOurs(): boolean {
    const present = login.username()
    if (present === undefined || present === login.speaker) return true
    // While a guest logs in, the cookies are there a moment before the answer.
    if (!login.speaker && running.size > 0) return true
    login.beginAnew()
    return false
  },

  /**
   * After each login. Any answer may prolong the login that has asked: one that comes late would bring its cookies back, in
   * place of the new ones.
   */
  take() {
    login.speaker = login.username()
    for (const [giveUp, token] of running) if (token && token !== login.token()) giveUp('signedOut')
  },

  /** Signs out on this device, whether or not the server can be reached. */
  forget() {
    if (!login.isOurs()) return
    login.speaker = undefined
    // biome-ignore lint/suspicious/noDocumentCookie: the Cookie Store is missing on plain http and answers late
    for (const name of ['username', 'Token']) document.cookie = `${name}=; Path=/; Max-Age=0`
  },
}
