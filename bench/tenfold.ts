import type { LocalServer } from '../server/LocalServer.ts'
import { tableKeys } from '../server/tables/tables.ts'

const copies = 9

/** What grows with the people of a service. Its circles stay as they are. */
const growing = [
  ...(['accounts', 'follows', 'memberships', 'entries', 'likes', 'comments', 'shares'] as const),
  ...(['orders', 'bookings', 'cameristEvaluations'] as const),
]

/** Puts all people of the demo data there nine times more, under other names, with all that they have made. In memory alone. */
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
