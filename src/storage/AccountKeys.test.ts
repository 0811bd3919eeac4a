/*
 * Checks that stored values follow the account, through a guest's login, a change of accounts and
 * an interrupted one. Assigning the current user is the whole sign-in here, because `traces.of`
 * asks for the account at each call. The later tests put a plain object behind `localStorage`, to
 * seed old keys and cut off writes.
 */
import { describe, expect, it, vi } from 'vitest'
import { AppGlobals } from '@/models/AppGlobals'
import { UserProfile } from '@/models/UserProfile'
import { takeSharedNames, traces } from './AccountKeys'
import { PreferencesStore } from './PreferencesStore'
import { SystemSettingsStore } from './SystemSettingsStore'

const use = (username?: string) => {
  AppGlobals.currentUser = username ? UserProfile.of({ username }) : undefined
}
const words = () => PreferencesStore.getStringList(traces.of('words'))
const search = (word: string) => PreferencesStore.putStringList(traces.of('words'), [word])

it('moves the searches of a guest to the account that logs in, unless it has its own', () => {
  search('西湖')
  use('fish')
  traces.takeOver()
  expect(words()).toEqual(['西湖'])
  use()
  expect(words()).toEqual([])
  search('胶片')
  use('fish')
  // Fish has words already, so 胶片 is not copied, but the guest's key is removed all the same: deer
  // must not get it.
  traces.takeOver()
  expect(words()).toEqual(['西湖'])
  use('deer')
  traces.takeOver()
  expect(words()).toEqual([])
})

it('keeps the settings of an account while another one is signed in', () => {
  use('fish')
  SystemSettingsStore.save({ notification_like: false })
  use('deer')
  expect(SystemSettingsStore.load()).toEqual({})
  use('fish')
  expect(SystemSettingsStore.load()).toEqual({ notification_like: false })
})

describe('the keys that all versions of the app read', () => {
  const searches = () => PreferencesStore.getJsonList(traces.of('searches'))
  const begin = (username: string) => {
    use(username)
    takeSharedNames()
  }
  /** `limit`: the app is closed after so many writes. */
  const storageOf = (stored: Record<string, string>, limit = Number.POSITIVE_INFINITY) => {
    let writes = 0
    // Removals count too. Past the limit a write is dropped without an error, so the storage stays
    // as it was when the app closed.
    const change = (act: () => void) => void (writes++ < limit && act())
    const methods = {
      getItem: (key: string) => stored[key] ?? null,
      setItem: (key: string, text: string) => change(() => Object.assign(stored, { [key]: text })),
      removeItem: (key: string) => change(() => delete stored[key]),
    }
    // Listing the stored keys with `Object.keys` needs both traps: it skips names without an
    // enumerable descriptor.
    return new Proxy(methods, {
      ownKeys: () => Object.keys(stored),
      getOwnPropertyDescriptor: () => ({ enumerable: true, configurable: true }),
    })
  }
  const left = { search_records: '[{"searchKey":"西湖"}]', SYSTEM_SETTING: '{"notification_like":false}' }

  it('hold the values of the signed-in account, also those that an earlier version wrote', () => {
    const stored: Record<string, string> = { ...left, 'trace deer searches': '[{"searchKey":"胶片"}]' }
    vi.stubGlobal('localStorage', storageOf(stored))
    use()
    expect(searches()).toBeUndefined()
    begin('fish')
    expect(searches()).toEqual([{ searchKey: '西湖' }])
    begin('deer')
    expect(searches()).toEqual([{ searchKey: '胶片' }])
    expect([stored.search_records, SystemSettingsStore.load()]).toEqual(['[{"searchKey":"胶片"}]', {}])
    // Deer owns the shared names by now, so this has to clear `search_records` itself, not only
    // keys that begin with `trace deer`.
    traces.forget('deer')
    begin('fish')
    expect(stored).toEqual({ ...left, shared_names_owner: 'fish' })
  })

  it('lose and mix up nothing, wherever a change of accounts is interrupted', () => {
    // A full change makes 26 writing calls: 8 to set aside, 1 for `nobody`, 8 to fill the shared
    // names, 1 for the owner, 8 removals. At one write each, 30 limits reach past the end.
    for (let limit = 0; limit < 30; limit++) {
      const stored: Record<string, string> = { ...left, 'trace deer searches': '[{"searchKey":"胶片"}]' }
      vi.stubGlobal('localStorage', storageOf(stored))
      begin('fish')
      vi.stubGlobal('localStorage', storageOf(stored, limit))
      begin('deer')
      vi.stubGlobal('localStorage', storageOf(stored))
      for (const [account, word] of [
        ['fish', '西湖'],
        ['deer', '胶片'],
        ['fish', '西湖'],
      ]) {
        use(account)
        // Has to hold even before `takeSharedNames` resumes the change: `placeOf` goes by the
        // stored owner, not by who is signed in.
        expect(searches()).toEqual([{ searchKey: word }])
        takeSharedNames()
        expect(searches()).toEqual([{ searchKey: word }])
      }
    }
  })
})
