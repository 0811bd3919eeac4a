import { AppLogger } from '@/core/AppLogger'
import type { FieldReader } from '@/models/decodeRecord'
import { ApiClient, type ApiResponse } from './ApiClient'

/** Loads the `data` of a path. `undefined`: the request failed, or `read` cannot read the answer. */
export const fetchRecord = async <Result>(path: string, read: FieldReader<Result>, query?: object) =>
  readRecord(await ApiClient.get(path, query), read)

/** The same, but an answer without readable `data` gives `none`: some servers say by a code alone that there is nothing. */
export async function fetchOr<Result>(
  none: Result,
  path: string,
  read: FieldReader<Result>,
  query?: object,
): Promise<Result | undefined> {
  const response = await ApiClient.get(path, query)
  return response.isUnanswered ? undefined : (readRecord(response, read) ?? none)
}

/** Reads the `data` of a response, for callers that need its code, too. */
export function readRecord<Result>({ ok, data }: ApiResponse, read: FieldReader<Result>): Result | undefined {
  try {
    return ok ? read(data) : undefined
  } catch (error) {
    AppLogger.error(error, 'fetchRecord')
    return undefined
  }
}
