import { DateFormat, formatChineseDate } from '@/core/DateUtil'
import { PreferencesStore } from '@/storage/PreferencesStore'

const searchesKey = 'search_records'
const circleSearchesKey = 'CIRCLE_SEARCH_RECORDS'

/** When it was searched: `05月03日  下午`. Noon counts as morning. */
function searchDate(now = new Date()): string {
  return `${formatChineseDate(now, DateFormat.ZH_MONTH_DAY)}  ${Number(formatChineseDate(now, 'H')) > 12 ? '下午' : '上午'}`
}

/** Remembers a search of the home tab, the latest first. */
export function addSearchRecord(searchKey: string) {
  const others = (PreferencesStore.getJsonList(searchesKey) ?? []).filter((record) => record.searchKey !== searchKey)
  PreferencesStore.putJsonList(searchesKey, [{ searchKey, date: searchDate() }, ...others])
}

/** What was searched on this phone. */
export const SearchHistoryStore = {
  /** The latest last. */
  circleSearchRecords: () => PreferencesStore.getStringList(circleSearchesKey),
  addCircleSearch(word: string) {
    const words = SearchHistoryStore.circleSearchRecords()
    if (!words.includes(word)) PreferencesStore.putStringList(circleSearchesKey, [...words, word])
  },
  clearCircleSearches: () => PreferencesStore.remove(circleSearchesKey),
}
