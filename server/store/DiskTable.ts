import type { RecordFile } from './RecordFile.ts'

/**
 * A table that stays on disk, because it may outgrow the memory: each read is a query. Conditions are SQL, with `field` for a field of the
 * record. `lookups` in `tables.ts` names the fields that have an index.
 */
export class DiskTable<T extends object> {
  constructor(
    private readonly file: RecordFile,
    private readonly kind: string,
    private readonly keyOf: (record: T) => string,
  ) {}

  get size(): number {
    return this.count('true')
  }

  get(key: string): T | undefined {
    return this.find('key = ?', key)[0]
  }

  has(key: string): boolean {
    return this.count('key = ?', key) > 0
  }

  all(): T[] {
    return this.find('true order by id')
  }

  find(condition: string, ...values: unknown[]): T[] {
    return this.file.find(this.kind, condition, values) as T[]
  }

  count(condition: string, ...values: unknown[]): number {
    return this.file.count(this.kind, condition, values)
  }

  put(record: T): T {
    this.file.write(this.kind, this.keyOf(record), record)
    return record
  }

  remove(key: string) {
    this.file.write(this.kind, key, undefined)
  }
}
