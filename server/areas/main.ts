import type { LocalServer } from '../app.ts'

const three = (name: string) => [1, 2, 3].map((number) => `files/seed/${name}-${number}.jpg`)

/** Start, feeds, rankings, reports and feedback. */
export function mainArea(server: LocalServer) {
  server.on('GET', '/main/start/', 'guest', () => three('start'))

  server.on('GET', '/main/login_backend/', 'guest', () => three('login'))
}
