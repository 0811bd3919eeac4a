import { AsyncLocalStorage } from 'node:async_hooks'
import { setImmediate as nextMoment } from 'node:timers/promises'
import type { FastifyInstance, FastifyRequest } from 'fastify'

declare module 'fastify' {
  interface FastifyContextConfig {
    /** The request becomes a stream that stays open. */
    isStream?: boolean
  }
}

export interface Caller {
  /** IP address. All phones of a household or an office may share one. */
  address: string
  /** Tells apart the devices behind one address. It can be forged: one attacker may send many names. */
  name: string
  /** The signed-in user. */
  account?: string
}

/** The caller of the request that the running code works for. */
export const callers = new AsyncLocalStorage<Caller>()

/** Counts the running request for this account from now on. A login starts as the request of a guest. */
export function countFor(account: string | undefined) {
  const caller = callers.getStore()
  if (caller) caller.account = account
}

export const callerOf = ({ ip, headers }: FastifyRequest): Caller => ({
  address: ip,
  name: `${ip} ${headers['user-agent']} ${headers.cookie}`,
})

/**
 * A fair queue: picks the oldest task of the caller with the fewest tasks under way. So a thousand tasks of one caller do not keep the
 * others waiting. Guests, who can come under any name, count together as one account.
 */
export function nextOf<Task extends { caller: Caller }>(waiting: readonly Task[], underWay: readonly Caller[]) {
  const busyness = ({ address, account, name }: Caller) =>
    underWay.reduce(
      (sum, one) =>
        sum + (one.address === address ? 1e6 : 0) + (one.account === account ? 1000 : 0) + (one.name === name ? 1 : 0),
      0,
    )
  let next: { task: Task; busyness: number } | undefined
  for (const task of waiting) {
    const own = busyness(task.caller)
    if (!next || own < next.busyness) next = { task, busyness: own }
  }
  return next?.task
}

/** After long work, yield to the event loop at most this many times. */
const mostTurns = 100

/**
 * Call it after work that has blocked the event loop since `start`: yields once for each millisecond of that. One turn of the loop accepts
 * one new connection, and a picture needs a dozen turns. With a single yield, other callers would wait for a dozen such pieces of work.
 * Empty turns take no time.
 */
export async function makeRoom(start: number) {
  await nextMoment()
  for (let turns = Math.min(performance.now() - start, mostTurns); turns > 1; turns--) await nextMoment()
}

/** The callers of the last 10 requests count as busy, too. Most requests are answered at once, so else no caller would ever seem busy. */
const memory = 10

/** Requests of one address that are worked on at a time. A browser opens six connections. */
const most = 48
/**
 * In ms. After that a request no longer counts for its address: it waits for a slow network, and thousands of phones may share the address.
 */
const patience = 3000
/** Requests of one address whose bodies are still arriving. They do not count for `most`, but take memory. One more ends the oldest. */
const mostArriving = { count: 1000, bytes: 64e6 }

/** How much memory the body of a request may take. */
const lengthOf = ({ headers, routeOptions: { bodyLimit = 0 } }: FastifyRequest) =>
  Math.min(Number(headers['content-length'] ?? bodyLimit), bodyLimit)

/**
 * Back-pressure for each caller, so that none can block the service for the others. Requests are let in one by one, and in between the
 * event loop goes on with those under way. An address with `most` requests under way has to wait, and the server reads nothing of its next
 * ones yet.
 */
export function receiveCallers(http: FastifyInstance, accountOf: (request: FastifyRequest) => string | undefined) {
  const inside: Caller[] = []
  const waiting: { caller: Caller; begin: () => void }[] = []
  const latest: Caller[] = []
  const known = new WeakMap<FastifyRequest, Caller>()
  /** Requests whose body is still arriving, the oldest first. */
  const arriving = new Map<Caller, FastifyRequest>()
  let isOpening = false

  const hasRoom = ({ caller }: { caller: Caller }) =>
    inside.filter(({ address }) => address === caller.address).length < most

  const enter = (caller: Caller) => {
    inside.push(caller)
    setTimeout(leave, patience, caller).unref()
  }

  /** Lets in the next request that there is room for. False: there was none. */
  const letIn = (): boolean => {
    const next = nextOf(waiting.filter(hasRoom), [...inside, ...latest])
    if (!next) return false
    waiting.splice(waiting.indexOf(next), 1)
    enter(next.caller)
    latest.unshift(next.caller)
    latest.splice(memory)
    next.begin()
    return true
  }

  const open = async () => {
    if (isOpening || waiting.length === 0) return
    isOpening = true
    await nextMoment()
    try {
      for (let start = performance.now(); letIn(); start = performance.now()) await makeRoom(start)
    } finally {
      isOpening = false
    }
  }

  const leave = (caller: Caller) => {
    if (inside.includes(caller)) inside.splice(inside.indexOf(caller), 1)
    open()
  }

  http.addHook('onRequest', (request, reply, done) => {
    // `boundConnections` may have ended the connection. Requests that came with the last one are dropped.
    if (request.raw.socket.destroyed) return
    const entrant = { caller: { ...callerOf(request), account: accountOf(request) }, begin: done }
    known.set(request, entrant.caller)
    waiting.push(entrant)
    reply.raw.once('close', () => {
      if (waiting.includes(entrant)) waiting.splice(waiting.indexOf(entrant), 1)
      const caller = known.get(request) ?? entrant.caller
      arriving.delete(caller)
      leave(caller)
    })
    open()
  })
  http.addHook('onSend', async (request) => {
    const caller = known.get(request)
    if (caller) leave(caller)
  })
  // While its body arrives, a request does not count: bodies that never come would block all callers behind the same address.
  http.addHook('preParsing', (request, _reply, payload, done) => {
    const caller = known.get(request)
    if (caller) {
      arriving.set(caller, request)
      let count = 0
      let bytes = 0
      for (const [{ address }, one] of [...arriving].reverse()) {
        if (address !== caller.address) continue
        count++
        bytes += lengthOf(one)
        // Its `close` event takes it out of `arriving`.
        if (count > mostArriving.count || bytes > mostArriving.bytes) one.raw.destroy()
      }
      leave(caller)
    }
    done(null, payload)
  })
  // `callers.run` comes after the body was read: reading it loses the async context.
  http.addHook('preValidation', (request, _reply, done) => {
    const caller = known.get(request)
    // Streams stay open, so they do not count. Each phone has two, and all phones open theirs at once when the server is back: that would
    // block others for seconds. Nor do uploads, which only now begin to read their files.
    const isLong = request.routeOptions.config.isStream || request.isMultipart()
    if (caller && arriving.delete(caller) && !isLong) {
      // A new object: the timer of the first one still runs, and would end this count too early.
      const again = { ...caller }
      known.set(request, again)
      enter(again)
    }
    callers.run({ ...callerOf(request), account: caller?.account }, done)
  })
}
