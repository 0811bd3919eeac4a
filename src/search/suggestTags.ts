import { ApiClient } from '@/net/ApiClient'

/** The tags like a typed one. Nothing: the request has failed. */
export async function suggestTags(tag: string): Promise<string[] | undefined> {
  const { ok, data } = await ApiClient.get('/search/suggest_tag/', { tag })
  if (!ok) return undefined
  return Array.isArray(data) ? data.filter((known) => typeof known === 'string') : []
}
