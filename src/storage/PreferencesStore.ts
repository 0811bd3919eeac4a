import { AppLogger } from '@/core/AppLogger'

type JsonMap = Record<string, unknown>

/** Values that the browser refused to store, because its storage is full or forbidden. They last until the reload. */
const unsaved = new Map<string, string | undefined>()

function read(key: string): string | undefined {
  if (unsaved.has(key)) return unsaved.get(key)
  try {
    return localStorage.getItem(key) ?? undefined
  } catch {
    return undefined
  }
}

/** False: the browser refused to store it. */
function write(key: string, text: string | undefined): boolean {
  try {
    if (text === undefined) localStorage.removeItem(key)
    else localStorage.setItem(key, text)
    unsaved.delete(key)
    return true
  } catch (error) {
    unsaved.set(key, text)
    AppLogger.warning(error, `PreferencesStore ${key}`)
    return false
  }
}

/** The value under a key. One of another kind counts as absent. */
function decode<T>(key: string, fits: (value: unknown) => value is T): T | undefined {
  const text = read(key)
  if (text === undefined) return undefined
  try {
    const value: unknown = JSON.parse(text)
    if (fits(value)) return value
  } catch {
    // Logged below, like a value of another kind.
  }
  AppLogger.warning('unreadable, counts as absent', `PreferencesStore ${key}`)
  return undefined
}

const encode = (key: string, value: unknown) => write(key, value === undefined ? undefined : JSON.stringify(value))

const isNumber = (value: unknown): value is number => typeof value === 'number'
const isInteger = (value: unknown): value is number => Number.isInteger(value)
const isTrueOrFalse = (value: unknown): value is boolean => typeof value === 'boolean'
const isMap = (value: unknown): value is JsonMap => typeof value === 'object' && value !== null && !Array.isArray(value)
const isTextList = (value: unknown): value is string[] =>
  Array.isArray(value) && value.every((entry) => typeof entry === 'string')
const isMapList = (value: unknown): value is JsonMap[] => Array.isArray(value) && value.every(isMap)

/**
 * Small values that outlive a reload, each under a key of its caller's. Reading gives a copy, and a default where there is
 * nothing readable; it never fails, nor does writing. Writing `undefined` removes the key.
 */
export const PreferencesStore = {
  getString: (key: string, otherwise = '') => read(key) ?? otherwise,
  /** Tells whether it will outlive a reload. */
  putString: (key: string, text: string | undefined) => write(key, text),

  getInt: (key: string) => decode(key, isInteger) ?? 0,
  putInt: (key: string, value: number) => encode(key, value),

  getStringList: (key: string) => decode(key, isTextList) ?? [],
  putStringList: (key: string, list: readonly string[] | undefined) => encode(key, list),

  getJson: (key: string) => decode(key, isMap),
  putJson: (key: string, map: object | undefined) => encode(key, map),

  getJsonList: (key: string) => decode(key, isMapList),
  putJsonList: (key: string, list: readonly object[] | undefined) => encode(key, list),

  remove(key: string) {
    write(key, undefined)
  },

  /** All keys that begin with `prefix`. */
  keys(prefix: string): string[] {
    let stored: string[] = []
    try {
      stored = Object.keys(localStorage)
    } catch {
      // Forbidden storage holds nothing.
    }
    return [...new Set([...stored, ...unsaved.keys()])].filter((key) => key.startsWith(prefix))
  },

  /** The largest height of the soft keyboard seen so far. */
  getKeyboardHeight: () => decode('keyboard_height', isNumber) ?? 0,
  putKeyboardHeight: (height: number) => encode('keyboard_height', height),

  /** Whether the user has answered the request to rate the app. */
  getGoToAppStore: () => decode('goToAppStore', isTrueOrFalse) ?? false,
  setGoToAppStore: () => encode('goToAppStore', true),
}
