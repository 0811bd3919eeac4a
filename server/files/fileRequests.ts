import type { FastifyInstance, FastifyRequest } from 'fastify'

declare module 'fastify' {
  interface FastifyContextConfig {
    /** The route answers a file, and a request changes nothing. */
    isFile?: boolean
    /** The route answers JSON, and may change something. */
    isForApp?: boolean
  }
}

const partsOfPages = /^(audio|embed|font|image|manifest|object|script|style|track|video|\w*work(er|let))$/
const typesOfFiles = /^(audio|font|image|video)\/|^text\/css/
const pages = /^(document|fencedframe|i?frame)$/

/**
 * Whether the browser loads a part of a page, such as an `<img>`. Newer browsers say so in `sec-fetch-dest`, but not over plain http. There
 * a picture or a style is known by its `accept`, a clip by its `range`, and a script, like the pictures of older apps, by a page that
 * accepts anything. Requests of the app name its `version`, which no part of a page can.
 */
function asksForFile({ headers, method, routeOptions }: FastifyRequest): boolean {
  const { accept = '', range, referer, version, 'sec-fetch-dest': part } = headers
  const isUnknown = part === undefined && version === undefined
  const takesAnything = isUnknown && method === 'GET' && accept === '*/*' && referer !== undefined
  return (
    partsOfPages.test(String(part)) ||
    typesOfFiles.test(accept) ||
    range !== undefined ||
    (takesAnything && routeOptions.config.isForApp === true)
  )
}

/** Whether the browser opens a page, as a tapped link does. Over plain http, browsers name XHTML in `accept` only then. */
const opensPage = ({ headers }: FastifyRequest) =>
  pages.test(String(headers['sec-fetch-dest'])) || headers.accept?.includes('application/xhtml+xml') === true

/**
 * CSRF: an `<img>` or link written by another user can point to any route, and the reader's cookies go along. So parts of pages come from
 * file routes alone, and opening a page reaches no route of the app.
 */
export function refuseUnasked(http: FastifyInstance) {
  http.addHook('onRequest', async (request, reply) => {
    const { isFile, isForApp } = request.routeOptions.config
    const isUnasked = (!isFile && asksForFile(request)) || (isForApp && opensPage(request))
    if (!request.is404 && isUnasked) return reply.code(404).send()
  })
}
