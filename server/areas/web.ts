/*
 * Tells guests the app's version, serves the agreement pages and renders share pages while
 * counting their visitors. A share request is first cut down to four texts, which serve twice: to
 * find what was shared and to render the page. In between, a visit is stored under entry, visitor
 * and day, with the visitor reduced to a hash.
 */
import { createHash } from 'node:crypto'
import type { FastifyRequest } from 'fastify'
import packageFile from '../../package.json' with { type: 'json' }
import { dayText } from '../clock.ts'
import type { LocalServer } from '../LocalServer.ts'
import { agreementPage, agreements } from '../pages/agreementPage.ts'
import { findShared, type ShareQuery } from '../pages/findShared.ts'
import { originOf } from '../pages/originOf.ts'
import { sharePage } from '../pages/sharePage.ts'
import { sealAddress } from '../people/sealAddress.ts'

/** Version, agreements and share pages. */
export function webArea(server: LocalServer) {
  const { store } = server
  const { shares } = store.tables

  server.on('GET', '/main/version/', 'guest', (call) => ({
    version: process.env.APP_VERSION ?? packageFile.version,
    build_number: process.env.APP_BUILD ?? '1',
    download_url: `${originOf(call.request)}/outside/quovixnest.apk`,
    desc: '修复了一些问题',
  }))

  for (const name of agreements) {
    server.http.get(`/about/${name}.html`, (_, reply) =>
      reply.type('text/html; charset=utf-8').send(agreementPage(name).text),
    )
  }

  server.http.get('/web/share/', (request, reply) => {
    const query = readShareQuery(request)
    const shared = findShared(server, query)
    // A link that leads to nothing and a shared thing without an entry both end up without an id:
    // the page is sent all the same, and no visit is counted.
    const { entryId } = shared ?? {}
    if (entryId) {
      store.byTheWay(() => {
        const visitor = sealAddress(store, visitorOf(request))
        const share = { entryId, visitor, day: dayText(server.clock.now()) }
        // A reload on the same day finds its key and adds nothing; the next day makes a new row.
        if (!shares.has(`${entryId} ${visitor} ${share.day}`)) shares.put(share)
      })
    }
    return reply.type('text/html; charset=utf-8').send(sharePage(shared, query).text)
  })
}

function readShareQuery(request: FastifyRequest): ShareQuery {
  const query = request.query as Record<string, unknown>
  // Anything but a string, such as the list that a repeated key may give, is read as ''.
  const text = (key: string) => (typeof query[key] === 'string' ? query[key] : '')
  return { u: text('u'), c: text('c'), t: text('t'), d: text('d') }
}

/**
 * Gives 64 hex digits. `visitorOf` takes the first digit of the browser's hash, one of sixteen
 * values, hence its limit per address.
 */
const hashOf = (text: string) => createHash('sha256').update(text).digest('hex')

/**
 * A visitor's id for counting, without a cookie, and without storing the IP address. One address counts as sixteen visitors at most,
 * however many browsers it claims to have.
 */
const visitorOf = ({ ip, headers }: FastifyRequest) =>
  hashOf(`${ip} ${hashOf(String(headers['user-agent']))[0]}`).slice(0, 16)
