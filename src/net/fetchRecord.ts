import { AppLogger } from '@/core/AppLogger'
import type { FieldReader } from '@/models/decodeRecord'
import { ApiClient, type ApiResponse } from './ApiClient'

/** What a request brings as its `data`. Nothing: it failed, or nobody can read what came. */
export const fetchRecord = async <Result>(path: string, read: FieldReader<Result>, query?: object) =>
  readRecord(await ApiClient.get(path, query), read)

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

/** What a response has brought as its `data`, for callers who go by its code, too. */
export function readRecord<Result>({ ok, data }: ApiResponse, read: FieldReader<Result>): Result | undefined {
  try {
    return ok ? read(data) : undefined
  } catch (error) {
    AppLogger.error(error, 'fetchRecord')
    return undefined
  }
}
