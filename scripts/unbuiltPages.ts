import { readFileSync } from 'node:fs'
import { RouteTable } from '../src/core/RouteTable.ts'

/** The names whose page is not built yet: without a row in the table of pages. */
export function unbuiltPages(): string[] {
  const table = readFileSync('src/app/routes.tsx', 'utf8')
  const built = new Set(Array.from(table.matchAll(/\[RouteTable\.(\w+)\]: \{\s*page:/g), ([, name]) => name))
  if (built.size === 0) throw new Error('src/app/routes.tsx has no rows that can be read')
  return Object.keys(RouteTable).filter((name) => !built.has(name))
}
