import { readFileSync } from 'node:fs'
import { RouteTable } from '../src/core/RouteTable.ts'

/** The names whose page is not built yet: without a row in the table of pages, or with a stand-in. */
export function unbuiltPages(): string[] {
  const table = readFileSync('src/app/routes.tsx', 'utf8')
  const rows = [...table.matchAll(/\[RouteTable\.(\w+)\]: \{\s*page: .*?\},?\n/gs)]
  if (rows.length === 0) throw new Error('src/app/routes.tsx has no rows that can be read')
  const built = new Set(rows.filter(([row]) => !row.includes('isStandIn')).map(([, name]) => name))
  return Object.keys(RouteTable).filter((name) => !built.has(name))
}
