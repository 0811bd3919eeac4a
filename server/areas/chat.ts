import websocket from '@fastify/websocket'
import type { LocalServer } from '../LocalServer.ts'

/** Pictures travel as text, at up to twice their size. */
const largestFrame = 16 * 1024 * 1024

/** The socket of the chats. */
export function chatArea({ http, chat }: LocalServer) {
  http.register(websocket, {
    options: { maxPayload: largestFrame },
    // The library closes the socket, with a code that tells the phone why.
    errorHandler: (error) => console.warn(`chat socket: ${error.message}`),
    preClose(done) {
      for (const socket of http.websocketServer.clients) socket.terminate()
      done()
    },
  })
  http.register(async (scope) => {
    scope.get('/ws/chat/:username/', { websocket: true, config: { isStream: true } }, (socket, request) => {
      const { username } = request.params as { username: string }
      const { Token } = request.query as { Token?: unknown }
      chat.lines.open(socket, request.raw.socket, username, typeof Token === 'string' ? Token : '')
    })
  })
}
