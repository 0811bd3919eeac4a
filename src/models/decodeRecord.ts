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
 *
 * Fields of the client's own are plain class fields beside the table.
 */

/** Turns a value into a field's content or throws `DecodeError`. It never sees null or undefined. */
export type FieldReader<T> = (value: unknown) => T | undefined

type FieldTable = Record<string, FieldReader<unknown>>

type FieldsOf<Table extends FieldTable> = {
  -readonly [Key in keyof Table]?: Exclude<ReturnType<Table[Key]>, undefined>
}

export class DecodeError extends Error {}

const wrongKind = (expected: string, value: unknown) =>
  new DecodeError(`${expected} expected, ${Array.isArray(value) ? 'list' : typeof value} found`)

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

export const flag: FieldReader<boolean> = (value) => {
  if (typeof value === 'boolean') return value
  throw wrongKind('true or false', value)
}

export const object: FieldReader<Record<string, unknown>> = (value) => {
  if (isObject(value)) return value
  throw wrongKind('object', value)
}

/** Kept as it came, without a test. */
export const anything: FieldReader<unknown> = (value) => value

export const listOf =
  <T>(read: (value: unknown) => T | undefined): FieldReader<T[]> =>
  (value) => {
    if (Array.isArray(value)) return value.map((entry) => read(entry) as T)
    throw wrongKind('list', value)
  }

const otherKeys = new WeakMap<FieldReader<unknown>, string[]>()

/** The field stands under one of these keys: the first that has a value counts. */
export function fromKeys<T>(read: FieldReader<T>, ...keys: string[]): FieldReader<T> {
  const reader: FieldReader<T> = (value) => read(value)
  otherKeys.set(reader, keys)
  return reader
}

const isObject = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** Fills a record from a decoded JSON object. */
export function decodeRecord<Target extends object>(target: Target, fields: FieldTable, json: unknown): Target {
  const name = target.constructor.name
  if (!isObject(json)) throw new DecodeError(`${name}: ${wrongKind('object', json).message}`)
  for (const [field, read] of Object.entries(fields)) {
    const keys = otherKeys.get(read)
    const key = keys ? keys.find((other) => json[other] !== undefined && json[other] !== null) : field
    const value = key === undefined ? undefined : json[key]
    if (value === undefined || value === null) continue
    try {
      const content = read(value)
      if (content !== undefined) (target as Record<string, unknown>)[field] = content
    } catch (error) {
      if (error instanceof DecodeError) throw new DecodeError(`${name}.${field}: ${error.message}`)
      throw error
    }
  }
  return target
}

interface RecordClass<Table extends FieldTable> {
  new (): FieldsOf<Table>
  readonly fields: Table
  fromJson<Made extends object>(this: new () => Made, json: unknown): Made
}

/** The base class of a record, made from the table of its fields. */
export function recordOf<Table extends FieldTable>(fields: Table): RecordClass<Table> {
  function fromJson<Made extends object>(this: new () => Made, json: unknown): Made {
    return decodeRecord(new this(), fields, json)
  }
  return Object.assign(class {}, { fields, fromJson }) as RecordClass<Table>
}

/** Reads the entries one by one; one that cannot be read is dropped and logged. */
export function decodeList<T>(entries: readonly unknown[], read: (entry: unknown) => T): T[] {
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

/** A reply with a list under `data`. The list stays unset when there is none, which is not the same as an empty one. */
export class ApiListEnvelope<T> {
  ret?: string
  data?: T[]

  static fromJson<T>(
    body: unknown,
    read: (entry: unknown) => T,
    keep: (entry: T) => boolean = () => true,
  ): ApiListEnvelope<T> {
    const envelope = new ApiListEnvelope<T>()
    if (!isObject(body)) return envelope
    if (typeof body.ret === 'string') envelope.ret = body.ret
    if (Array.isArray(body.data)) envelope.data = decodeList(body.data, read).filter(keep)
    return envelope
  }
}
