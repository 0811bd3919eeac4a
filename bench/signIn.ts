import type { Page } from 'playwright'
import type { LocalServer } from '../server/LocalServer.ts'
import { tableKeys } from '../server/tables/tables.ts'

/**
 * Signs in a demo account whose news has all been read. Else the first start brings that of months, and each order in it asks
 * for all orders anew, whatever is being measured.
 */
export async function signIn(page: Page, address: string, { store }: LocalServer, username: string) {
  const { letters } = store.tables
  store.inOneGo(() => {
    for (const letter of letters.all()) if (letter.owner === username) letters.remove(tableKeys.letters(letter))
  })
  const data = { username: `12000000${username.slice(-3)}`, status: '0', password: 'Quovix2026' }
  await page.context().request.post(`${address}/usr/login/`, { data })
}
