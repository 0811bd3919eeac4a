import { createHash, randomBytes } from 'node:crypto'
import type { FastifyReply, FastifyRequest } from 'fastify'
import { type Clock, day, hour } from '../clock.ts'
import type { Store } from '../store/store.ts'
import type { Account, Session } from '../tables/people.ts'

const life = 30 * day
/** So often a session's last use is written down. */
const touchInterval = hour
/** Logins of one account. With one more, the one that was used longest ago ends. */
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
 * Not the user has sent it, though his cookies may have come along: a page of another site, or of another port here; or one of the
 * app that still shows somebody else, who was signed in before him.
 */
function isForeign(request: FastifyRequest) {
  const { speaker, 'sec-fetch-site': site } = request.headers
  const { username } = readCookies(request)
  return /^(cross|same)-site$/.test(String(site)) || Boolean(speaker && username && speaker !== username)
}

const cookiesOf = (request: FastifyRequest) => (isForeign(request) ? {} : readCookies(request))

/** Who is signed in on which device: the pair of the cookies `username` and `Token`. Only a living pair counts. */
export class Sessions {
  /** Hears of each session that ends, and what its devices shall be told; nothing when they have ended it themselves. */
  onEnd: (session: string, farewell?: string) => void = () => {}
  private readonly ofUser

  constructor(
    private readonly store: Store,
    private readonly clock: Clock,
  ) {
    this.ofUser = store.tables.sessions.indexBy((session) => session.username)
  }

  /** The account behind a request; none for guests, dead sessions and banned accounts. */
  accountOf(request: FastifyRequest, reply: FastifyReply): Account | undefined {
    const { username, Token } = cookiesOf(request)
    const account = username && Token ? this.find(username, Token) : undefined
    // Photos take their time: by their answer, somebody else may be signed in there.
    if (account && Token && !request.isMultipart()) this.prolong(account.username, Token, reply)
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

  /** Of the session behind a request. */
  idOf(request: FastifyRequest): string {
    return hashOfToken(cookiesOf(request).Token ?? '')
  }

  /** The user's other devices are told why. The one that asks for it knows. */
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

  /** The thirty days begin anew, for the cookies too: else the browser would drop them that long after the login. */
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

/** Scripts may read both: the client shows the account and names the token to the chat socket. */
function setCookies(reply: FastifyReply, username: string, token: string, duration: number) {
  // Nor does another page sign anybody in or out.
  if (isForeign(reply.request)) return
  const attributes = `Path=/; Max-Age=${duration / 1000}; SameSite=Lax`
  reply.header('Set-Cookie', [`username=${username}; ${attributes}`, `Token=${token}; ${attributes}`])
}
