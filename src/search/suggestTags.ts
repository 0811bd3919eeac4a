import { ApiClient } from '@/net/ApiClient'

export interface TagQuery {
  tag: string
  /** Whatever else a caller has for the server. */
  [key: string]: string
}

/** The tags like a typed one. Nothing: the request has failed. */
export async function suggestTags(query: TagQuery): Promise<string[] | undefined> {
  const { ok, data } = await ApiClient.get('/search/suggest_tag/', query)
  if (!ok) return undefined
  return Array.isArray(data) ? data.filter((known) => typeof known === 'string') : []
}
