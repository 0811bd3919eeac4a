import { DateFormat, formatChineseDate } from '@/core/DateUtil'
import { traces } from '@/storage/AccountKeys'
import { PreferencesStore } from '@/storage/PreferencesStore'

const searchesKey = () => traces.of('searches')
const circleSearchesKey = () => traces.of('circle searches')
const orderSearchesKey = () => traces.of('order searches')
const tagsKey = () => traces.of('tags')

const mostOrderSearches = 21
const mostTags = 10

interface SearchRecord {
  searchKey: string
  date: string
}

/** The date of a search: `05月03日  下午`. The hour from 12:00 counts as morning. */
function searchDate(): string {
  const now = new Date()
  return `${formatChineseDate(now, DateFormat.ZH_MONTH_DAY)}  ${Number(formatChineseDate(now, 'H')) > 12 ? '下午' : '上午'}`
}

const isSearch = (record: object): record is SearchRecord =>
  'searchKey' in record && typeof record.searchKey === 'string'

/** Remembers a search of the home tab, the latest first. */
export function addSearchRecord(searchKey: string) {
  const others = SearchHistoryStore.searchRecords().filter((record) => record.searchKey !== searchKey)
  PreferencesStore.putJsonList(searchesKey(), [{ searchKey, date: searchDate() }, ...others])
}

/** What the user has searched on this phone. */
export const SearchHistoryStore = {
  /** The latest first. */
  searchRecords: () => (PreferencesStore.getJsonList(searchesKey()) ?? []).filter((record) => isSearch(record)),
  clearSearches: () => PreferencesStore.remove(searchesKey()),

  /** The latest last. */
  circleSearchRecords: () => PreferencesStore.getStringList(circleSearchesKey()),
  addCircleSearch(word: string) {
    const words = SearchHistoryStore.circleSearchRecords()
    if (!words.includes(word)) PreferencesStore.putStringList(circleSearchesKey(), [...words, word])
  },
  clearCircleSearches: () => PreferencesStore.remove(circleSearchesKey()),

  orderSearches: () => PreferencesStore.getStringList(orderSearchesKey()),
  /** A repeated word moves to the head, and a new one goes to the end. In a full list, any word replaces the first one. */
  addOrderSearchWord(word: string) {
    const words = SearchHistoryStore.orderSearches()
    const others = words.filter((other) => other !== word)
    const isFull = words.length >= mostOrderSearches
    const isNew = others.length === words.length
    const next = isFull ? words.with(0, word) : isNew ? [...words, word] : [word, ...others]
    PreferencesStore.putStringList(orderSearchesKey(), next)
  },
  clearOrderSearches: () => PreferencesStore.remove(orderSearchesKey()),
}

/** Tags that were given to something published, the latest last. */
export const TagHistory = {
  load: () => PreferencesStore.getStringList(tagsKey()),
  addTags(tags: readonly string[]) {
    const others = TagHistory.load().filter((tag) => !tags.includes(tag))
    PreferencesStore.putStringList(tagsKey(), [...others, ...tags].slice(-mostTags))
  },
  clear: () => PreferencesStore.remove(tagsKey()),
}
