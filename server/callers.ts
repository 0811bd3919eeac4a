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
  /** Where the request comes from. A household, or an office, has one address for all. */
  address: string
  /** Tells apart who shares it. That is only a claim: somebody may call himself by many names. */
  name: string
  /** The signed-in user, once the request has been checked for one. */
  account?: string
}

/** Who waits for what is being done. */
export const callers = new AsyncLocalStorage<Caller>()

export const callerOf = ({ ip, headers }: FastifyRequest): Caller => ({
  address: ip,
  name: `${ip} ${headers['user-agent']} ${headers.cookie}`,
})

/**
 * Whose turn it is: the oldest wish of whoever has fewest under way. A thousand wishes of one caller keep nobody else waiting.
 */
export function nextOf<Wish extends { caller: Caller }>(waiting: readonly Wish[], underWay: readonly Caller[]) {
  const busyness = ({ address, name }: Caller) =>
    underWay.reduce((sum, one) => sum + (one.address === address ? 1000 : 0) + (one.name === name ? 1 : 0), 0)
  let next: { wish: Wish; busyness: number } | undefined
  for (const wish of waiting) {
    const own = busyness(wish.caller)
    if (!next || own < next.busyness) next = { wish, busyness: own }
  }
  return next?.wish
}

/** Turns of the loop that follow on the longest work. */
const mostTurns = 100

/**
 * After something that has held up the loop: lets it turn as many times as that took milliseconds. A turn takes in one new connection, and
 * a picture needs a dozen, so others would wait for as many pieces of such work. Empty turns take no time.
 */
export async function makeRoom(start: number) {
  await nextMoment()
  for (let turns = Math.min(performance.now() - start, mostTurns); turns > 1; turns--) await nextMoment()
}

/** So many requests back it still counts whose they were: most are answered at once, and nobody would ever seem busy. */
const memory = 10

/** Requests of one address that are worked on at a time. A browser opens six connections. */
const most = 48
/** What takes longer waits for a slow line: thousands of phones may share an address. */
const patience = 3000
/** Bodies on their way from one address that take none of these places: up to 64 KB of memory each. */
const mostArriving = 1000

/**
 * Keeps callers apart, so that none stops the service for the others. Requests come in one by one, and in between the server goes on with
 * what it has begun; what one address sends beyond what phones do waits at the door, and nothing of it is read.
 */
export function receiveCallers(http: FastifyInstance) {
  const inside: Caller[] = []
  const waiting: { caller: Caller; begin: () => void }[] = []
  const latest: Caller[] = []
  const known = new WeakMap<FastifyRequest, Caller>()
  /** Callers whose body is on its way. */
  const arriving = new Set<Caller>()
  let isOpening = false

  const countOf = (callers: Iterable<Caller>, { address }: Caller) =>
    [...callers].filter((one) => one.address === address).length
  const hasRoom = ({ caller }: { caller: Caller }) => countOf(inside, caller) < most

  const enter = (caller: Caller) => {
    inside.push(caller)
    setTimeout(leave, patience, caller).unref()
  }

  /** Whether there was somebody for whom there is room. */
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
    const wish = { caller: callerOf(request), begin: done }
    known.set(request, wish.caller)
    waiting.push(wish)
    reply.raw.once('close', () => {
      if (waiting.includes(wish)) waiting.splice(waiting.indexOf(wish), 1)
      const caller = known.get(request) ?? wish.caller
      arriving.delete(caller)
      leave(caller)
    })
    open()
  })
  http.addHook('onSend', async (request) => {
    const caller = known.get(request)
    if (caller) leave(caller)
  })
  // A body that does not come would keep everybody behind its address waiting, so it takes no place.
  http.addHook('preParsing', (request, _reply, payload, done) => {
    const caller = known.get(request)
    if (caller && countOf(arriving, caller) < mostArriving) {
      arriving.add(caller)
      leave(caller)
    }
    done(null, payload)
  })
  // After the body has come, which would lose it.
  http.addHook('preValidation', (request, _reply, done) => {
    let caller = known.get(request)
    if (caller && arriving.delete(caller)) {
      // As another object: the timer of the first one still runs, and would end this one's place.
      caller = { ...caller }
      known.set(request, caller)
      enter(caller)
    }
    // Each phone opens two, and all at once when the server is back: nobody could come in for seconds.
    if (caller && request.routeOptions.config.isStream) leave(caller)
    callers.run(callerOf(request), done)
  })
}
