import type { Page } from 'playwright'
import type { LocalServer } from '../server/LocalServer.ts'
import { tableKeys } from '../server/tables/tables.ts'

/**
 * Signs in a demo account without its stored chat messages. Else the first start would receive those of months, and each order
 * among them would load all orders anew, which disturbs the measurement.
 */
export async function signIn(page: Page, address: string, { store }: LocalServer, username: string) {
  const { letters } = store.tables
  store.inOneGo(() => {
    for (const letter of letters.all()) if (letter.owner === username) letters.remove(tableKeys.letters(letter))
  })
  const data = { username: `12000000${username.slice(-3)}`, status: '0', password: 'Quovix2026' }
  await page.context().request.post(`${address}/usr/login/`, { data })
}
