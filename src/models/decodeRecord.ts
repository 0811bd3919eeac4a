import { AppLogger } from '@/core/AppLogger'

/*
 * Reading the server's records.
 *
 * Strict for a record, forgiving for a list: a value of the wrong kind makes its record fail, with the field's name; a
 * list drops that entry, logs it and goes on. A missing key and null leave the field unset; there are no silent defaults.
 *
 * A record is a table of its fields, and its class follows from the table:
 *
 *     export class CircleItem extends recordOf({ circle_id: text, circle_cnt: integer, imgs: images }) {}
 *     const circle = CircleItem.fromJson(json)
 *     const user = UserProfile.of({ username, nickname })
 *
 * Fields of the client's own, and defaults, are plain class fields beside the table.
 */

/** Turns a value into a field's content or throws `DecodeError`. It never sees null or undefined. */
export interface FieldReader<T> {
  (value: unknown): T | undefined
  /** The keys that may hold the field, if not its own name. The first one that has a value counts. */
  readonly keys?: readonly string[]
  /** Without a value the record fails. */
  readonly required?: boolean
}

type FieldTable = Record<string, FieldReader<unknown>>

type FieldsOf<Table extends FieldTable> = {
  -readonly [Key in keyof Table]?: Exclude<ReturnType<Table[Key]>, undefined>
}

export class DecodeError extends Error {}

const wrongKind = (expected: string, value: unknown) =>
  new DecodeError(`${expected} expected, ${Array.isArray(value) ? 'list' : typeof value} found`)

const isObject = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

export const text: FieldReader<string> = (value) => {
  if (typeof value === 'string') return value
  throw wrongKind('text', value)
}

export const integer: FieldReader<number> = (value) => {
  if (Number.isInteger(value)) return value as number
  throw wrongKind('whole number', value)
}

/** JSON.parse cannot tell 5 from 5.0, so every number will do. */
export const decimal: FieldReader<number> = (value) => {
  if (typeof value === 'number') return value
  throw wrongKind('number', value)
}

/** A number that travels as a text. An unreadable text leaves the field unset. */
export const numberText: FieldReader<number> = (value) => {
  if (typeof value === 'number') return value
  const number = text(value)?.trim() ? Number(value) : Number.NaN
  return Number.isNaN(number) ? undefined : number
}

/** A number that some replies send as a text. An unreadable text is of the wrong kind. */
export const orText =
  (read: FieldReader<number>): FieldReader<number> =>
  (value) =>
    read(typeof value === 'string' ? (numberText(value) ?? value) : value)

/** Any value, as a text. */
export const printed: FieldReader<string> = (value) => String(value)

export const listOf =
  <T>(read: FieldReader<T>): FieldReader<T[]> =>
  (value) => {
    if (Array.isArray(value)) return decodeList(value, (entry) => read(entry) as T)
    throw wrongKind('list', value)
  }

export const mapOf =
  <T>(read: FieldReader<T>): FieldReader<Record<string, T>> =>
  (value) => {
    if (!isObject(value)) throw wrongKind('object', value)
    return Object.fromEntries(decodeList(Object.entries(value), ([key, entry]) => [key, read(entry) as T]))
  }

/** A value of the wrong kind leaves the field unset. */
export const ifFitting =
  <T>(read: FieldReader<T>): FieldReader<T> =>
  (value) => {
    try {
      return read(value)
    } catch (error) {
      if (error instanceof DecodeError) return undefined
      throw error
    }
  }

/** True for "", [] and {}, and without a value. */
export const holdsNothing = (value: unknown) => Object.keys(Object(value)).length === 0

/** An empty value of any kind leaves the field unset. */
export const unlessEmpty =
  <T>(read: FieldReader<T>): FieldReader<T> =>
  (value) =>
    holdsNothing(value) ? undefined : read(value)

/** A record within the record. */
export const record =
  <T extends ServerRecord>(Type: new () => T): FieldReader<T> =>
  (value) =>
    new Type().read(value)

export const fromKeys = <T>(read: FieldReader<T>, ...keys: string[]): FieldReader<T> =>
  Object.assign((value: unknown) => read(value), { keys, required: read.required })

export const required = <T>(read: FieldReader<T>): FieldReader<T> =>
  Object.assign((value: unknown) => read(value), { keys: read.keys, required: true })

/** Fills a record from a decoded JSON object. */
export function decodeRecord<Target extends object>(target: Target, fields: FieldTable, json: unknown): Target {
  const name = target.constructor.name
  if (!isObject(json)) throw new DecodeError(`${name}: ${wrongKind('object', json).message}`)
  for (const field in fields) {
    const read = fields[field] as FieldReader<unknown>
    const value = read.keys ? read.keys.map((key) => json[key]).find((other) => other != null) : json[field]
    try {
      if (value === undefined || value === null) {
        if (read.required) throw new DecodeError('missing')
        continue
      }
      const content = read(value)
      if (content !== undefined) (target as Record<string, unknown>)[field] = content
    } catch (error) {
      if (error instanceof DecodeError) throw new DecodeError(`${name}.${field}: ${error.message}`)
      throw error
    }
  }
  return target
}

const toPlain = (value: unknown): unknown => {
  if (Array.isArray(value)) return value.map(toPlain)
  return value instanceof ServerRecord ? value.toJson() : (value ?? null)
}

class ServerRecord {
  static readonly fields: FieldTable = {}

  static fromJson<Made extends ServerRecord>(this: new () => Made, json: unknown): Made {
    return new this().read(json)
  }

  /** Makes a record of values that the client has itself, without checks. */
  static of<Made extends ServerRecord>(this: new () => Made, values: NoInfer<Partial<Made>>): Made {
    return Object.assign(new this(), values)
  }

  private get fields() {
    return (this.constructor as typeof ServerRecord).fields
  }

  /** Takes what the reply holds and leaves the other fields as they are. */
  read(json: unknown): this {
    return decodeRecord(this, this.fields, json)
  }

  /** The fields of the table under the server's keys; an unset one is null. */
  toJson(): Record<string, unknown> {
    return Object.fromEntries(
      Object.entries(this.fields).map(([field, { keys }]) => [keys?.[0] ?? field, toPlain(this[field as keyof this])]),
    )
  }
}

type RecordClass<Table extends FieldTable, Parent> = (new () => Parent & FieldsOf<Table>) &
  Pick<typeof ServerRecord, 'fields' | 'fromJson' | 'of'>

/** The base class of a record, made from the table of its fields; those of a parent record are added. */
export function recordOf<Table extends FieldTable, Parent extends ServerRecord = ServerRecord>(
  fields: Table,
  parent?: new () => Parent,
): RecordClass<Table, Parent> {
  const Parent = (parent ?? ServerRecord) as typeof ServerRecord
  return class extends Parent {
    static override readonly fields = { ...Parent.fields, ...fields }
  } as unknown as RecordClass<Table, Parent>
}

/** Reads the entries one by one; one that cannot be read is dropped and logged. */
export function decodeList<Entry, T>(entries: readonly Entry[], read: (entry: Entry) => T): T[] {
  const list: T[] = []
  for (const entry of entries) {
    try {
      list.push(read(entry))
    } catch (error) {
      AppLogger.error(error, 'decodeList')
    }
  }
  return list
}

interface WithImages {
  imgs?: readonly unknown[]
}

export const hasImages = (entry: WithImages) => (entry.imgs?.length ?? 0) > 0
