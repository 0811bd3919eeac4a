import { useEffect, useState } from 'react'
import { attempt } from '@/core/attempt'
import { decodeList, listOf, recordOf, required, text } from '@/models/decodeRecord'
import { ApiClient } from '@/net/ApiClient'
import { getCurrentLocation } from '@/platform/map/LocationChannel'

/** A word to search for, and the note that is shown beside it. */
export interface SearchWord {
  word: string
  note?: string
}

class NearbyPhotographer extends recordOf({ nickname: required(text), style: listOf(text) }) {}

async function fetchNearbyPhotographers(): Promise<SearchWord[]> {
  const limit = (await getCurrentLocation())?.citycode
  if (!limit) return []
  const { data } = await ApiClient.get('/search/around_camerist/', { limit })
  const found = Array.isArray(data) ? decodeList(data, (entry) => NearbyPhotographer.fromJson(entry)) : []
  return found.map(({ nickname = '', style }) => ({ word: nickname, note: style?.join(' ') }))
}

async function fetchHotSearches(): Promise<SearchWord[]> {
  const { data } = await ApiClient.get('/search/hotsearch/')
  return Array.isArray(data) ? data.filter((word) => typeof word === 'string').map((word) => ({ word })) : []
}

/** Milliseconds that the second section waits for the first, which needs the phone's location. */
const patience = 3000

interface Suggestions {
  title: string
  words: SearchWord[]
}

/** Popular photographers nearby, and popular searches. A section that fails to load is left out. */
export function useSuggestions(): Suggestions[] {
  const [suggestions, setSuggestions] = useState<Suggestions[]>([])
  useEffect(() => {
    const join = async (title: string, fetch: () => Promise<SearchWord[]>) => {
      const words = await attempt(title, fetch)
      // A late section goes to the end, so that nothing moves under the user's finger.
      if (words?.length) setSuggestions((before) => [...before, { title, words }])
    }
    const nearby = join('周边热门摄影师', fetchNearbyPhotographers)
    const pause = new Promise((resolve) => setTimeout(resolve, patience))
    join('热门搜索', async () => {
      const words = await fetchHotSearches()
      await Promise.race([nearby, pause])
      return words
    })
  }, [])
  return suggestions
}
