import { ApiClient } from '@/net/ApiClient'

export interface TagQuery {
  tag: string
  /** Further parameters of the request. */
  [key: string]: string
}

/** Tags similar to a typed one. Undefined if the request has failed. */
export async function suggestTags(query: TagQuery): Promise<string[] | undefined> {
  const { ok, data } = await ApiClient.get('/search/suggest_tag/', query)
  if (!ok) return undefined
  return Array.isArray(data) ? data.filter((known) => typeof known === 'string') : []
}
