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
import { boundConnections } from './line/boundConnections.ts'
import { Ledger } from './money/ledger.ts'
import { Trades } from './money/trades.ts'
import { Withdrawals } from './money/withdrawals.ts'
import { dropReplaced } from './orders/dropReplaced.ts'
import { letTimePass } from './orders/orderClock.ts'
import { Accounts } from './people/accounts.ts'
import { LateRequests } from './people/lateRequests.ts'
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

/** Returns what the answer holds under `data`, or an `Envelope`. To refuse, it throws a `Refusal`. */
type Handler = (call: Call) => unknown

export interface ServerOptions {
  /** Holds the database and uploads. In an empty folder the server begins with the demo data. */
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
  readonly lateRequests: LateRequests
  readonly accounts: Accounts
  readonly smsCodes: SmsCodes
  readonly notices: Notices
  /** By openid: users whom WeChat has just identified. An openid in a request counts only if it is in here. */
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
  /** For tests: wraps each handler, to lose, delay or refuse its answer. */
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
    this.lateRequests = new LateRequests(this)
    this.accounts = new Accounts(this)
    this.smsCodes = new SmsCodes(this)
    this.notices = new Notices(this)
    this.wechatIdentities = new ShortLived(this, 15 * minute)
    this.pictures = new Pictures(options.folder, new PicturesInUse(this.store, this.relations))
    this.uploads = new Uploads(options.folder, this.clock)
    this.ties = new Ties(this)
    this.groups = new Groups(this)
    this.http = makeHttp(this.sessions)
    // Phones set their clock by this header.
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

  /** Adds a route for the app. All its answers are JSON with the code `ret`, and mostly the handler's result under `data`. */
  on(method: Method, path: string, right: Right, answer: Handler, bodyLimit = usualBody) {
    this.http.route({
      method,
      url: path,
      bodyLimit,
      config: { isForApp: true },
      handler: async (request, reply) => {
        const call = this.makeCall(request, reply)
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

  /** Runs the jobs that fell due while the server was down, then listens and returns the address. Port 0 takes a free port. */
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

/**
 * On staff routes guests get `notAllowed`, not `signedOut`: a mere tap on the about page sends such a request, and must not open the login.
 */
function checkRight(call: Call, right: Right) {
  if (right === 'staff' && !call.account?.isStaff) throw new Refusal(Answer.notAllowed, '需要管理权限')
  if (right === 'user' && !call.account) throw new Refusal(Answer.signedOut)
  if (right === 'photographer' && !call.me.isPhotographer) throw new Refusal(Answer.notAllowed, '需要摄影师身份')
}

function makeHttp(sessions: Sessions) {
  const http = fastify({
    // Paths match with doubled slashes, and with or without a trailing one.
    routerOptions: { ignoreTrailingSlash: true, ignoreDuplicateSlashes: true },
    bodyLimit: usualBody,
    forceCloseConnections: true,
    exposeHeadRoutes: false,
  })
  http.addHook('onRoute', ({ url }) => {
    const isKnown = serverPaths.some((path) => url.startsWith(path))
    if (!isKnown)
      throw new Error(`${url} begins with none of the paths in serverPaths.ts, so the app's start page would answer it`)
  })
  // An empty body counts as {}, even if the header says JSON.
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
  boundConnections(http.server)
  receiveCallers(http, (request) => sessions.accountOf(request)?.username)
  http.register(multipart, { throwFileSizeLimit: false })
  // `nosniff`: browsers must not guess the type of an uploaded file, and run it as a page or a script.
  const headers = { 'x-content-type-options': 'nosniff', ...contentPolicy }
  http.addHook('onRequest', async (_request, reply) => void reply.headers(headers))
  http.addHook('onSend', compressAnswers)
  // Errors outside of handlers are answered in the same form. An internal error tells nothing about the server.
  http.setErrorHandler((error: FastifyError | Refusal, request, reply) => {
    const ret = error instanceof Refusal ? error.ret : (error.statusCode ?? 500) < 500 && Answer.unfit
    reply.code(ret ? 200 : 500)
    if (ret) return { ret, errmsg: error.message }
    // When the caller has hung up, that may be what caused the error: do not log it.
    if (!request.raw.socket.destroyed) console.error(error)
    return { ret: Answer.serverFault, errmsg: '服务器错误' }
  })
  return http
}
