import { chatLookups, chatTables } from './chats.ts'
import { circleTables } from './circles.ts'
import { entryTables } from './entries.ts'
import { moneyTables } from './money.ts'
import { orderTables } from './orders.ts'
import { peopleTables } from './people.ts'
import { pictureTables } from './pictures.ts'
import { pushTables } from './push.ts'
import { reactionTables } from './reactions.ts'
import { visitTables } from './visits.ts'

/** The last number given to a kind of record. */
export interface Counter {
  name: string
  last: number
}

/**
 * The tables of the server, each with the key of its records. Counts, ratings and rankings are not stored, but worked out when they are
 * read. An area adds its records to the file of their topic.
 */
export const tableKeys = {
  ...peopleTables,
  ...entryTables,
  ...circleTables,
  ...reactionTables,
  ...pictureTables,
  ...orderTables,
  ...moneyTables,
  ...chatTables,
  ...pushTables,
  ...visitTables,
  counters: (counter: Counter) => counter.name,
}

/** The tables that stay on disk. All others live in memory. */
export const lookups = chatLookups

export type TableName = keyof typeof tableKeys

export type Tables = { [Name in TableName]: Parameters<(typeof tableKeys)[Name]>[0] }
