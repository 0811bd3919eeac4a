/*
 * Checks that unreadable values and a storage that refuses to write do not make the store throw.
 * Each test gets a fresh stub, but refused values stay in the module's memory, which the stub does
 * not reset.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { PreferencesStore } from './PreferencesStore'

/** A browser's storage with room for some characters. */
function storageOf(room: number) {
  const texts = new Map<string, string>()
  return {
    getItem: (key: string) => texts.get(key) ?? null,
    removeItem: (key: string) => texts.delete(key),
    setItem: (key: string, text: string) => {
      // The limit holds for each value, not for their sum: the long text has 30 characters and is
      // refused at 20.
      if (text.length > room) throw new DOMException('full', 'QuotaExceededError')
      texts.set(key, text)
    },
  }
}

describe('PreferencesStore', () => {
  beforeEach(() => vi.stubGlobal('localStorage', storageOf(20)))
  afterEach(() => vi.unstubAllGlobals())

  it.each([
    ['no JSON', '{"a":'],
    ['another kind', '"text"'],
    ['null', 'null'],
    ['an empty text', ''],
  ])('takes an unreadable value for an absent one: %s', (_, text) => {
    PreferencesStore.putString('key', text)
    expect(PreferencesStore.getInt('key')).toBe(0)
    expect(PreferencesStore.getStringList('key')).toEqual([])
    expect(PreferencesStore.getJson('key')).toBeUndefined()
    expect(PreferencesStore.getJsonList('key')).toBeUndefined()
  })

  it('goes on in memory when the storage is full, and saves again when a value fits', () => {
    const long = 'a text that is too long for it'
    PreferencesStore.putString('key', 'short')
    PreferencesStore.putString('key', long)
    expect(PreferencesStore.getString('key')).toBe(long)
    // A write that succeeds also drops the copy in memory, which would otherwise hide the stored
    // value.
    PreferencesStore.putString('key', 'fits')
    expect(localStorage.getItem('key')).toBe('fits')
    expect(PreferencesStore.getString('key')).toBe('fits')
  })

  it('goes on in memory when the storage is forbidden', () => {
    // Any call on `undefined` throws, which the store treats as a refusal. Removing is refused as
    // well, so memory has to note the key as absent.
    vi.stubGlobal('localStorage', undefined)
    PreferencesStore.putJsonList('forbidden', [{ name: '断桥' }])
    expect(PreferencesStore.getJsonList('forbidden')).toEqual([{ name: '断桥' }])
    PreferencesStore.remove('forbidden')
    expect(PreferencesStore.getJsonList('forbidden')).toBeUndefined()
  })
})
