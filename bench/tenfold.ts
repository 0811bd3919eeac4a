import type { LocalServer } from '../server/LocalServer.ts'
import { tableKeys } from '../server/tables/tables.ts'

const copies = 9

/** Tables that grow with the number of users. Circles stay as they are. */
const growing = [
  ...(['accounts', 'follows', 'memberships', 'entries', 'likes', 'comments', 'shares'] as const),
  ...(['orders', 'bookings', 'cameristEvaluations'] as const),
]

/** Copies all users of the demo data nine times, under other names, with all their records. In memory alone. */
export function growTenfold({ store: { tables } }: LocalServer) {
  const { accounts, entries, orders } = tables
  const names = new Set([
    ...accounts.all().map(({ username }) => username),
    ...[...entries.all(), ...orders.all()].map(({ id }) => id),
  ])
  for (const name of growing) {
    const texts = tables[name].all().map((record) => JSON.stringify(record))
    for (let copy = 1; copy <= copies; copy++) {
      for (const text of texts) {
        const renamed = text
          .replace(/"([^"]+)"/g, (whole, word) => (names.has(word) ? `"${word}-${copy}"` : whole))
          // Comments have numbers.
          .replace(/"(id|floorId)":(\d+)/g, `"$1":${copy}00$2`)
        const record = JSON.parse(renamed)
        tables[name].restore(tableKeys[name](record as never), record)
      }
    }
  }
}
