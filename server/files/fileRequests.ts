import type { FastifyInstance, FastifyRequest } from 'fastify'

declare module 'fastify' {
  interface FastifyContextConfig {
    /** What it answers is a file, and asking for it changes nothing. */
    isFile?: boolean
    /** It answers JSON, and may change something. The app always says that it takes that. */
    isForApp?: boolean
  }
}

const partsOfPages = /^(audio|embed|font|image|manifest|object|script|style|track|video|\w*work(er|let))$/
const typesOfFiles = /^(audio|font|image|video)\/|^text\/css/
const pages = /^(document|fencedframe|i?frame)$/

/**
 * Newer browsers say what they load something for, but not over plain http. There a picture or a style is known by what is taken for
 * an answer, a clip by the part that is asked for, and a script, as the pictures of older apps, by a page that takes anything.
 */
function asksForFile({ headers, method, routeOptions }: FastifyRequest): boolean {
  const { accept = '', range, referer } = headers
  const takesAnything = method === 'GET' && accept === '*/*' && referer !== undefined
  return (
    partsOfPages.test(String(headers['sec-fetch-dest'])) ||
    typesOfFiles.test(accept) ||
    range !== undefined ||
    (takesAnything && routeOptions.config.isForApp === true)
  )
}

/** As a tapped link does. Over plain http, only browsers that open a page name XHTML. */
const opensPage = ({ headers }: FastifyRequest) =>
  pages.test(String(headers['sec-fetch-dest'])) || headers.accept?.includes('application/xhtml+xml') === true

/**
 * Others write the addresses of pictures and links, and the reader's cookies go along with each. It may be that of any request: so
 * whoever wants a file gets files alone, and whoever opens a page nothing that is meant for the app.
 */
export function refuseUnasked(http: FastifyInstance) {
  http.addHook('onRequest', async (request, reply) => {
    const { isFile, isForApp } = request.routeOptions.config
    const isUnasked = (!isFile && asksForFile(request)) || (isForApp && opensPage(request))
    if (!request.is404 && isUnasked) return reply.code(404).send()
  })
}
