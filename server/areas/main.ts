/*
 * Hands out the paths of fixed pictures to guests and stores the complaints of users about
 * entries. The picture answers are built from names and numbers alone; the complaint is what
 * touches the store, and it is written after the entry, the reasons and the text have been read.
 */
import { Answer } from '../../src/agreed/answers.ts'
import { longest } from '../../src/agreed/limits.ts'
import { Refusal } from '../call.ts'
import { entryInMenu } from '../entries/ownEntry.ts'
import type { LocalServer } from '../LocalServer.ts'

const three = (name: string) => [1, 2, 3].map((number) => `files/seed/${name}-${number}.jpg`)

/**
 * The banner number is the position in the list plus one, so invite gets 2 and, for the short
 * form, files/seed/banner-2s.jpg.
 */
const bannersOf = (address: (number: number) => string) =>
  Object.fromEntries(['summer', 'invite', 'rank'].map((name, index) => [name, address(index + 1)]))

/** Pictures of the start, login and home pages, and users' reports of entries. */
export function mainArea(server: LocalServer) {
  const { store, clock } = server

  server.on('GET', '/main/start/', 'guest', () => three('start'))

  server.on('GET', '/main/login_backend/', 'guest', () => three('login'))

  /** Banners of the home page. The second leads to the invitations. */
  server.on('GET', '/main/rotation/', 'guest', () => ({
    rotation_short: bannersOf((number) => `files/seed/banner-${number}s.jpg`),
    rotation_long: bannersOf((number) => `files/seed/banner-${number}.jpg`),
  }))

  server.on('POST', '/main/complain/', 'user', (call) => {
    const entry = entryInMenu(server, call)
    // The set drops duplicates and the pattern drops what is not a single digit from 1 to 8: 3, 3
    // and 9 leave just 3.
    const reasons = [...new Set(call.list('complain_choose', 8))].filter((reason) => /^[1-8]$/.test(reason))
    if (reasons.length === 0) throw new Refusal(Answer.unfit, '请选择举报原因')
    const text = call.optionalText('complain_text', longest.statement) ?? ''
    server.lateRequests.refuse(call, `complaint ${entry.id}`)
    store.tables.complaints.put({ username: call.me.username, entryId: entry.id, reasons, text, at: clock.now() })
  })
}
