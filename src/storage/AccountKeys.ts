import { AppGlobals } from '@/models/AppGlobals'
import { PreferencesStore } from './PreferencesStore'

/** In place of an account, for whoever has none yet. */
const guest = 'guest'

/** Whose phone it is at the moment. */
export const presentAccount = () => AppGlobals.currentUser?.username ?? guest

/** Keys of the `PreferencesStore` for what each account has of its own: whoever comes next on this phone finds nothing of it. */
export class AccountKeys {
  constructor(private readonly kind: string) {}

  of = (thing: string, account = presentAccount()) => `${this.kind} ${account} ${thing}`

  ofAll = () => PreferencesStore.keys(`${this.kind} `)

  /** A guest has logged in: what he has left before is his. `replaces`: also where the account has the same thing already. */
  takeOver({ replaces = false } = {}) {
    const ofGuest = this.of('', guest)
    for (const key of PreferencesStore.keys(ofGuest)) {
      const own = this.of(key.slice(ofGuest.length))
      if (replaces || !PreferencesStore.getString(own)) PreferencesStore.putString(own, PreferencesStore.getString(key))
      PreferencesStore.remove(key)
    }
  }

  forget(account: string) {
    for (const key of PreferencesStore.keys(this.of('', account))) PreferencesStore.remove(key)
  }
}

/** What somebody has searched, and where he meets people: it goes when he logs out. */
export const traces = new AccountKeys('trace')
/** How somebody wants the app to be: it waits for him. */
export const ownSettings = new AccountKeys('setting')

/** Earlier versions kept such things for all accounts together. Nobody can tell whose they are. */
export function dropSharedTraces() {
  const keys = ['search_records', 'CIRCLE_SEARCH_RECORDS', 'cameraman_search_records', 'TAGS_LIST', 'recent_poi']
  for (const key of [...keys, 'SYSTEM_SETTING']) PreferencesStore.remove(key)
}
