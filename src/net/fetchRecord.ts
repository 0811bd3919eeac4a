import { AppLogger } from '@/core/AppLogger'
import type { FieldReader } from '@/models/decodeRecord'
import { ApiClient, type ApiResponse } from './ApiClient'

/** What a request brings as its `data`. Nothing: it failed, or nobody can read what came. */
export const fetchRecord = async <Result>(path: string, read: FieldReader<Result>, query?: object) =>
  readRecord(await ApiClient.get(path, query), read)

/** Reads an accepted answer without `data` as this: some lists come so while they are empty. Elsewhere it tells that something has gone. */
export const withoutData =
  <Result>(none: unknown, read: FieldReader<Result>): FieldReader<Result> =>
  (data) =>
    read(data ?? none)

/** The same of a response whose code says something, too. */
export function readRecord<Result>({ ok, data }: ApiResponse, read: FieldReader<Result>): Result | undefined {
  try {
    return ok ? read(data) : undefined
  } catch (error) {
    AppLogger.error(error, 'fetchRecord')
    return undefined
  }
}
