export type SqlValue = string | number | boolean | Uint8Array | null | undefined

/** SQL, and the values for its question marks. */
export type Statement = readonly [sql: string, values?: readonly SqlValue[]]

export interface StatementResult {
  rows: Record<string, unknown>[]
  /** How many rows the last insert, update or delete has touched. */
  changes: number
  /** The id of the row inserted last. */
  rowId: number
}

/** An open database. Against SQL injection, pass values by question marks, and names that vary through `quoteName`. */
export class SqlDatabase {
  private readonly tables = new Map<string, Promise<unknown>>()

  constructor(private readonly run: (statements: readonly Statement[]) => Promise<StatementResult[]>) {}

  async query<Row>(sql: string, values?: readonly SqlValue[]): Promise<Row[]> {
    return (await this.execute(sql, values)).rows as Row[]
  }

  async execute(sql: string, values?: readonly SqlValue[]): Promise<StatementResult> {
    const [result] = await this.run([[sql, values]])
    return result as StatementResult
  }

  /** Runs all statements or none. That holds for `pragma user_version = …`, too, so a migration can set its version. */
  transaction(statements: readonly Statement[]): Promise<StatementResult[]> {
    return this.run(statements)
  }

  /** Runs a "create table if not exists …" the first time it is asked for. */
  async ensureTable(createSql: string) {
    const made = this.tables.get(createSql) ?? this.execute(createSql)
    this.tables.set(createSql, made)
    try {
      await made
    } catch (error) {
      this.tables.delete(createSql)
      throw error
    }
  }
}

export const quoteName = (name: string) => `"${name.replaceAll('"', '""')}"`
