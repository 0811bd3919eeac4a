import { Readable } from 'node:stream'
import { setTimeout as wait } from 'node:timers/promises'
import type { LocalServer } from '../LocalServer.ts'
import { originOf } from '../pages/originOf.ts'
import { smsPage } from '../pages/smsPage.ts'
import { storePage } from '../pages/storePage.ts'

const packageSize = 3 * 1024 * 1024
const chunk = Buffer.alloc(packageSize / 24)

/** Slow enough to see the progress: some five seconds. */
async function* slowly() {
  for (let sent = 0; sent < packageSize; sent += chunk.length) {
    yield chunk
    await wait(200)
  }
}

/** Stand-ins of services outside. They need no session and speak like their originals, as far as the client reads them. */
export function outsideArea({ http, smsCodes }: LocalServer) {
  http.get('/outside/sms/', (_request, reply) =>
    reply.type('text/html; charset=utf-8').send(smsPage(smsCodes.messages).text),
  )

  http.get('/cn/lookup', (request, reply) => {
    const found = { trackViewUrl: `${originOf(request)}/outside/store/`, releaseNotes: '修复了一些问题' }
    return reply.type('text/plain; charset=utf-8').send(JSON.stringify({ results: [found] }))
  })

  http.get('/outside/store/', (_request, reply) => reply.type('text/html; charset=utf-8').send(storePage().text))

  http.get('/outside/quovixnest.apk', { config: { isFile: true } }, (_request, reply) =>
    reply
      .type('application/vnd.android.package-archive')
      .header('content-length', packageSize)
      .send(Readable.from(slowly())),
  )
}
