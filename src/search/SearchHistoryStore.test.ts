/*
 * Checks the order, the limits and the handling of repeats in the stored search words and tags.
 * Lists are seeded directly through `PreferencesStore` where a case needs a certain length or
 * unreadable entries.
 */
import { beforeEach, expect, it } from 'vitest'
import { presentAccount, traces } from '@/storage/AccountKeys'
import { PreferencesStore } from '@/storage/PreferencesStore'
import { addSearchRecord, SearchHistoryStore, TagHistory } from './SearchHistoryStore'

const numbers = (first: number, last: number) => Array.from({ length: last - first + 1 }, (_, i) => `${first + i}`)

beforeEach(() => {
  // Every case starts without history; otherwise words stored by one would count towards the
  // limits of the next.
  traces.forget(presentAccount())
})

it('remembers a search once, the latest first, and drops what it cannot read', () => {
  PreferencesStore.putJsonList(traces.of('searches'), [
    { searchKey: '西湖', date: '' },
    { word: '?' },
    { searchKey: '胶片' },
  ])
  addSearchRecord('胶片')
  expect(SearchHistoryStore.searchRecords().map(({ searchKey }) => searchKey)).toEqual(['胶片', '西湖'])
})

// The limit is 21. With 20 stored, a new word still fits at the end; with 21, it overwrites '1'. A
// repeated '5' in a full list also overwrites '1' and keeps its old place, so it is there twice.
it.each([
  ['a new one', numbers(1, 20), 'new', [...numbers(1, 20), 'new']],
  ['a new one among too many', numbers(1, 21), 'new', ['new', ...numbers(2, 21)]],
  ['a repeated one', numbers(1, 20), '5', ['5', ...numbers(1, 4), ...numbers(6, 20)]],
  ['a repeated one among too many', numbers(1, 21), '5', ['5', ...numbers(2, 21)]],
])('remembers the words for orders: %s', (_, stored, word, expected) => {
  PreferencesStore.putStringList(traces.of('order searches'), stored)
  SearchHistoryStore.addOrderSearchWord(word)
  expect(SearchHistoryStore.orderSearches()).toEqual(expected)
})

it('remembers ten tags, the latest last', () => {
  TagHistory.addTags(numbers(1, 10))
  // '1' leaves its old place, so 2 to 10 plus the two added make eleven, and '2' falls out.
  TagHistory.addTags(['1', 'new'])
  expect(TagHistory.load()).toEqual([...numbers(3, 10), '1', 'new'])
})
