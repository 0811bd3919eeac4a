import type { LocalServer } from '../app.ts'

const three = (name: string) => [1, 2, 3].map((number) => `files/seed/${name}-${number}.jpg`)

const bannersOf = (address: (number: number) => string) =>
  Object.fromEntries(['summer', 'invite', 'rank'].map((name, index) => [name, address(index + 1)]))

/** Start, feeds, rankings, reports and feedback. */
export function mainArea(server: LocalServer) {
  server.on('GET', '/main/start/', 'guest', () => three('start'))

  server.on('GET', '/main/login_backend/', 'guest', () => three('login'))

  /** Banners of the home page. The second leads to the invitations. */
  server.on('GET', '/main/rotation/', 'guest', () => ({
    rotation_short: bannersOf((number) => `files/seed/banner-${number}s.jpg`),
    rotation_long: bannersOf((number) => `files/seed/banner-${number}.jpg`),
  }))
}
