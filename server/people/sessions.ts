import { createHash, randomBytes } from 'node:crypto'
import type { FastifyReply, FastifyRequest } from 'fastify'
import { type Clock, day, hour } from '../clock.ts'
import type { Store } from '../store/store.ts'
import type { Account, Session } from '../tables/people.ts'

const life = 30 * day
/** How often the last use of a session is stored. */
const touchInterval = hour
/** Most sessions of one account. One more ends the one that was used longest ago. */
const mostOfUser = 50

export const hashOfToken = (token: string) => createHash('sha256').update(token).digest('hex')

function readCookies({ headers }: FastifyRequest): Record<string, string> {
  const pairs = (headers.cookie ?? '').split(';').map((pair) => {
    const [name = '', ...value] = pair.split('=')
    return [name.trim(), value.join('=').trim()]
  })
  return Object.fromEntries(pairs)
}

/**
 * CSRF: ignore the cookies of a request from another site or port, or from a page that still shows the previous user (header `speaker`).
 */
function isForeign(request: FastifyRequest) {
  const { speaker, 'sec-fetch-site': site } = request.headers
  const { username } = readCookies(request)
  return /^(cross|same)-site$/.test(String(site)) || Boolean(speaker && username && speaker !== username)
}

const cookiesOf = (request: FastifyRequest) => (isForeign(request) ? {} : readCookies(request))

/** Which user is signed in on which device, by the cookies `username` and `Token`. */
export class Sessions {
  /** Called when a session ends, with a message for its devices; without one if the user ended it there. */
  onEnd: (session: string, farewell?: string) => void = () => {}
  private readonly ofUser

  constructor(
    private readonly store: Store,
    private readonly clock: Clock,
  ) {
    this.ofUser = store.tables.sessions.indexBy((session) => session.username)
  }

  /** The account behind a request; none for guests, dead sessions and banned accounts. With `reply`, the session lives on. */
  accountOf(request: FastifyRequest, reply?: FastifyReply): Account | undefined {
    const { username, Token } = cookiesOf(request)
    const account = username && Token ? this.find(username, Token) : undefined
    // Not for uploads, which take long: when the answer arrives, another user may be signed in on the device.
    if (account && Token && reply && !request.isMultipart()) this.prolong(account.username, Token, reply)
    return account
  }

  find(username: string, token: string): Account | undefined {
    const session = this.store.tables.sessions.get(hashOfToken(token))
    if (!session || session.username !== username || this.isDead(session)) return undefined
    const account = this.store.tables.accounts.get(username)
    return account?.isBanned ? undefined : account
  }

  begin(account: Account, reply: FastifyReply) {
    const token = randomBytes(32).toString('hex')
    const others = this.ofUser(account.username).toSorted((one, other) => other.lastSeen - one.lastSeen)
    for (const { tokenHash } of others.slice(mostOfUser - 1)) this.remove(tokenHash, '登录已失效，请重新登录')
    this.store.tables.sessions.put({
      tokenHash: hashOfToken(token),
      username: account.username,
      lastSeen: this.clock.now(),
    })
    setCookies(reply, account.username, token, life)
  }

  /** Ends the session of this request. */
  end(request: FastifyRequest, reply: FastifyReply) {
    const { Token } = cookiesOf(request)
    if (Token) this.remove(hashOfToken(Token))
    this.clearCookies(reply)
  }

  /** The id of the session behind a request. */
  idOf(request: FastifyRequest): string {
    return hashOfToken(cookiesOf(request).Token ?? '')
  }

  /** Ends all sessions of a user. The devices are told why, but for the one that sent this request. */
  endAll(username: string, farewell: string, by: FastifyRequest) {
    const own = this.idOf(by)
    for (const { tokenHash } of this.ofUser(username)) this.remove(tokenHash, tokenHash === own ? undefined : farewell)
  }

  clearCookies(reply: FastifyReply) {
    setCookies(reply, '', '', 0)
  }

  dropDead() {
    for (const session of this.store.tables.sessions.all()) {
      if (this.isDead(session)) this.remove(session.tokenHash, '登录已失效，请重新登录')
    }
  }

  /** Begins the thirty days anew, also for the cookies: the browser would else drop them thirty days after the login. */
  private prolong(username: string, token: string, reply: FastifyReply) {
    const session = this.store.tables.sessions.get(hashOfToken(token))
    if (!session || this.clock.now() - session.lastSeen <= touchInterval) return
    this.store.byTheWay(() => {
      this.store.tables.sessions.put({ ...session, lastSeen: this.clock.now() })
      this.store.whenWritten(() => setCookies(reply, username, token, life))
    })
  }

  private remove(session: string, farewell?: string) {
    if (this.store.tables.sessions.remove(session)) this.store.whenWritten(() => this.onEnd(session, farewell))
  }

  private isDead(session: Session) {
    return this.clock.now() - session.lastSeen > life
  }
}

/** Not `HttpOnly`: the client reads the user name, and sends the token to the chat socket. */
function setCookies(reply: FastifyReply, username: string, token: string, duration: number) {
  // CSRF: a page of another site must not sign a user in or out.
  if (isForeign(reply.request)) return
  const attributes = `Path=/; Max-Age=${duration / 1000}; SameSite=Lax`
  reply.header('Set-Cookie', [`username=${username}; ${attributes}`, `Token=${token}; ${attributes}`])
}
