import { AppLogger } from '@/core/AppLogger'
import type { FieldReader } from '@/models/decodeRecord'
import { ApiClient, type ApiResponse } from './ApiClient'

/** What a request brings as its `data`. Nothing: it failed, or nobody can read what came. */
export const fetchRecord = async <Result>(path: string, read: FieldReader<Result>, query?: object) =>
  readRecord(await ApiClient.get(path, query), read)

/** The same of a response whose code says something, too. */
export function readRecord<Result>({ ok, data }: ApiResponse, read: FieldReader<Result>): Result | undefined {
  try {
    return ok ? read(data) : undefined
  } catch (error) {
    AppLogger.error(error, 'fetchRecord')
    return undefined
  }
}
