import { AppLogger } from '@/core/AppLogger'
import type { FieldReader } from '@/models/decodeRecord'
import { ApiClient } from './ApiClient'

/** What a request brings as its `data`. Nothing: it failed, or nobody can read what came. */
export async function fetchRecord<Result>(path: string, read: FieldReader<Result>, query?: object) {
  const { ok, data } = await ApiClient.get(path, query)
  try {
    return ok ? read(data) : undefined
  } catch (error) {
    AppLogger.error(error, 'fetchRecord')
    return undefined
  }
}
