import multipart from '@fastify/multipart'
import fastify, { type FastifyError, type FastifyInstance, type FastifyReply, type FastifyRequest } from 'fastify'
import { Answer } from '../src/agreed/answers.ts'
import type { WechatUser } from './areas/wechatUsers.ts'
import { readForm, readJson, readLong, usualBody } from './bodies.ts'
import { Call, Envelope, Refusal } from './call.ts'
import { callerOf, callers, receiveCallers } from './callers.ts'
import { Chat } from './chat/chat.ts'
import { Groups } from './chat/groups.ts'
import { Notices } from './chat/notices.ts'
import { Push } from './chat/push.ts'
import { Ties } from './chat/ties.ts'
import { Circles } from './circles.ts'
import { Clock, minute } from './clock.ts'
import { compressAnswers } from './compressAnswers.ts'
import { contentPolicy } from './contentPolicy.ts'
import { Errands } from './errands.ts'
import { deleteDiscarded } from './files/discard.ts'
import { refuseUnasked } from './files/fileRequests.ts'
import { Pictures } from './files/pictures.ts'
import { PicturesInUse } from './files/picturesInUse.ts'
import { Uploads } from './files/uploads.ts'
import type { Ground } from './ground.ts'
import { Ledger } from './money/ledger.ts'
import { Trades } from './money/trades.ts'
import { Withdrawals } from './money/withdrawals.ts'
import { dropReplaced } from './orders/dropReplaced.ts'
import { letTimePass } from './orders/orderClock.ts'
import { Accounts } from './people/accounts.ts'
import { Sessions } from './people/sessions.ts'
import { ShortLived } from './people/shortLived.ts'
import { SmsCodes } from './people/smsCodes.ts'
import { Relations } from './relations.ts'
import { serverPaths } from './serverPaths.ts'
import { Ids } from './store/ids.ts'
import { Store } from './store/store.ts'
import { Visits } from './visits.ts'

/** Who may make a request. */
type Right = 'guest' | 'user' | 'photographer' | 'staff'

type Method = 'GET' | 'POST' | 'PUT' | 'DELETE'

/** Answers a request with what stands under `data`, with an `Envelope`, or by throwing a `Refusal`. */
type Handler = (call: Call) => unknown

export interface ServerOptions {
  /** Holds state and uploads. Empty: the server begins with the demo data. */
  folder: string
  clock?: Clock
}

/** The parts of the server, handed to each area. */
export class LocalServer implements Ground {
  readonly clock: Clock
  readonly store: Store
  readonly ids: Ids
  readonly relations: Relations
  readonly circles: Circles
  readonly sessions: Sessions
  readonly accounts: Accounts
  readonly smsCodes: SmsCodes
  readonly notices: Notices
  /** By openid: whom WeChat has just identified. An openid without such a word proves nothing. */
  readonly wechatIdentities: ShortLived<WechatUser>
  readonly pictures: Pictures
  readonly uploads: Uploads
  readonly ties: Ties
  readonly groups: Groups
  readonly push: Push
  readonly chat: Chat
  readonly ledger: Ledger
  readonly withdrawals: Withdrawals
  readonly trades: Trades
  readonly visits: Visits
  /** For tests: stands between a request and its answer, to lose, delay or refuse it. */
  interfere?: (call: Call, answer: () => unknown) => unknown
  readonly http: FastifyInstance
  readonly errands = new Errands()

  constructor(options: ServerOptions) {
    this.clock = options.clock ?? new Clock()
    this.store = new Store(options.folder)
    this.ids = new Ids(this.store)
    this.relations = new Relations(this.store, this.clock)
    this.circles = new Circles(this.store, this.relations, this.clock)
    this.sessions = new Sessions(this.store, this.clock)
    this.accounts = new Accounts(this)
    this.smsCodes = new SmsCodes(this)
    this.notices = new Notices(this)
    this.wechatIdentities = new ShortLived(this, 15 * minute)
    this.pictures = new Pictures(options.folder, new PicturesInUse(this.store, this.relations))
    this.uploads = new Uploads(options.folder, this.clock)
    this.ties = new Ties(this)
    this.groups = new Groups(this)
    this.http = makeHttp()
    // Phones put their clocks right by it.
    this.http.addHook(
      'onRequest',
      async (_, reply) => void reply.header('date', new Date(this.clock.now()).toUTCString()),
    )
    this.push = new Push(this)
    this.chat = new Chat(this)
    this.ledger = new Ledger(this)
    this.withdrawals = new Withdrawals(this)
    this.trades = new Trades(this)
    this.visits = new Visits(this)
    this.errands.everyMinute(() => this.sessions.dropDead())
    this.errands.everyMinute(() => letTimePass(this))
    this.errands.everyMinute(() => dropReplaced(this))
    this.errands.everyMinute(() => deleteDiscarded(this))
  }

  /** A request with the envelope of all JSON replies. */
  on(method: Method, path: string, right: Right, answer: Handler, bodyLimit = usualBody) {
    this.http.route({
      method,
      url: path,
      bodyLimit,
      config: { isForApp: true },
      handler: async (request, reply) => {
        const call = this.makeCall(request, reply)
        const caller = callers.getStore()
        if (caller) caller.account = call.account?.username
        checkRight(call, right)
        this.visits.count(call.account?.username, method, path)
        const data = await (this.interfere ? this.interfere(call, () => answer(call)) : answer(call))
        const keys = data instanceof Envelope ? data.keys : data === undefined ? {} : { data }
        return { ret: Answer.done, ...keys, ...call.answerKeys }
      },
    })
  }

  /** For tests that moved the clock. */
  runMinuteJobs() {
    return this.errands.runMinuteJobs()
  }

  /** Listens and tells the address. Port 0 takes a free one. What was due while the server slept comes first. */
  async listen(port: number): Promise<string> {
    await this.http.ready()
    await this.runMinuteJobs()
    await this.http.listen({ port, host: '0.0.0.0' })
    const address = this.http.server.address()
    return `http://localhost:${typeof address === 'object' ? address?.port : port}`
  }

  async close() {
    await this.errands.close()
    await this.http.close()
    await this.pictures.close()
    this.store.close()
  }

  private makeCall(request: FastifyRequest, reply: FastifyReply) {
    const body = typeof request.body === 'object' ? (request.body ?? {}) : {}
    const params = { ...(request.query as object), ...body } as Record<string, unknown>
    return new Call(request, reply, params, this.sessions.accountOf(request, reply))
  }
}

/** Guests get `notAllowed` where staff is asked for: the about page asks on a mere tap and must not end in the login. */
function checkRight(call: Call, right: Right) {
  if (right === 'staff' && !call.account?.isStaff) throw new Refusal(Answer.notAllowed, '需要管理权限')
  if (right === 'user' && !call.account) throw new Refusal(Answer.signedOut)
  if (right === 'photographer' && !call.me.isPhotographer) throw new Refusal(Answer.notAllowed, '需要摄影师身份')
}

function makeHttp() {
  const http = fastify({
    // Paths match with doubled slashes, and with and without the closing one.
    routerOptions: { ignoreTrailingSlash: true, ignoreDuplicateSlashes: true },
    bodyLimit: usualBody,
    forceCloseConnections: true,
    exposeHeadRoutes: false,
  })
  http.addHook('onRoute', ({ url }) => {
    const isKnown = serverPaths.some((path) => url.startsWith(path))
    if (!isKnown) throw new Error(`${url} is none of the paths in serverPaths.ts: the app's start page would answer it`)
  })
  // An empty body counts as {}, also where the header promises JSON.
  http.removeAllContentTypeParsers()
  for (const [type, read] of [
    ['application/json', readJson],
    ['application/x-www-form-urlencoded', readForm],
  ] as const) {
    http.addContentTypeParser(type, { parseAs: 'string' }, async (request: FastifyRequest, body: string) =>
      body.length <= usualBody ? read(body) : callers.run(callerOf(request), readLong, body, read),
    )
  }
  refuseUnasked(http)
  receiveCallers(http)
  http.register(multipart, { throwFileSizeLimit: false })
  // Whatever a user has sent is what the server says it is.
  const headers = { 'x-content-type-options': 'nosniff', ...contentPolicy }
  http.addHook('onRequest', async (_request, reply) => void reply.headers(headers))
  http.addHook('onSend', compressAnswers)
  // Also what goes wrong outside of an answer speaks like one. A fault says nothing about the server.
  http.setErrorHandler((error: FastifyError | Refusal, request, reply) => {
    const ret = error instanceof Refusal ? error.ret : (error.statusCode ?? 500) < 500 && Answer.unfit
    reply.code(ret ? 200 : 500)
    if (ret) return { ret, errmsg: error.message }
    // Where nobody waits any more, it may have failed for that.
    if (!request.raw.socket.destroyed) console.error(error)
    return { ret: Answer.serverFault, errmsg: '服务器错误' }
  })
  return http
}
