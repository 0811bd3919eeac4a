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

/** Reads whatever was answered without it as `none`: some servers say by a code alone that there is nothing. */
export async function fetchOr<Result>(
  none: Result,
  path: string,
  read: FieldReader<Result>,
  query?: object,
): Promise<Result | undefined> {
  const response = await ApiClient.get(path, query)
  return response.isUnanswered ? undefined : (readRecord(response, read) ?? none)
}

/** The same of a response whose code says something, too. */
export function readRecord<Result>({ ok, data }: ApiResponse, read: FieldReader<Result>): Result | undefined {
  try {
    return ok ? read(data) : undefined
  } catch (error) {
    AppLogger.error(error, 'fetchRecord')
    return undefined
  }
}
