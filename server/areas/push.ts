import { Answer } from '../../src/agreed/answers.ts'
import { Refusal } from '../call.ts'
import type { LocalServer } from '../LocalServer.ts'

/**
 * Made by the device. A secret: it is enough to receive the device's notifications. Other push services give ids of other forms: they can be
 * bound, but nothing listens by them here.
 */
const idForm = /^[0-9a-f]{32}$/
const mostTags = 10

/** Notifications for phones whose app is closed. */
export function pushArea(server: LocalServer) {
  const { push, sessions, http } = server

  server.on('POST', '/web/bind_registerid/', 'user', (call) => {
    push.bind(call.text('register_id'), call.me.username, sessions.idOf(call.request))
  })

  server.on('POST', '/outside/push/tags/', 'guest', (call) => {
    const registerId = call.text('register_id')
    if (!idForm.test(registerId)) throw new Refusal(Answer.unfit, 'register_id 格式错误')
    // Guests get no notifications.
    if (!call.account) return
    push.bind(registerId, call.account.username, sessions.idOf(call.request))
    push.setTags(registerId, call.list('tags', mostTags))
  })

  http.get('/outside/push/', { config: { isStream: true } }, (request, reply) => {
    const { register_id } = request.query as { register_id?: unknown }
    if (typeof register_id !== 'string' || !idForm.test(register_id)) return reply.code(400).send()
    reply.hijack()
    reply.raw.writeHead(200, { 'content-type': 'text/event-stream', 'cache-control': 'no-store' })
    reply.raw.write(':\n\n')
    push.listen(register_id, reply.raw)
  })
}
