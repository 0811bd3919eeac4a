import { randomBytes } from 'node:crypto'
import type { Store } from './store.ts'

/** The server's secret for one purpose. It is made when it is first needed, and then stored: nothing secret stands in the code. */
export function secretOf({ tables }: Store, name: string): string {
  return (tables.secrets.get(name) ?? tables.secrets.put({ name, value: randomBytes(32).toString('hex') })).value
}
