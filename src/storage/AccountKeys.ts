import { AppGlobals } from '@/models/AppGlobals'
import { PreferencesStore } from './PreferencesStore'

/** Stands for the account while nobody is signed in. */
const guest = 'guest'

/** The signed-in account, or `guest`. */
export const presentAccount = () => AppGlobals.currentUser?.username ?? guest

const keyOf = (kind: string, account: string, thing: string) => `${kind} ${account} ${thing}`

interface SharedName {
  name: string
  kind: string
  thing: string
}

/**
 * Keys that every version of the app reads. They hold the values of the account that signed in last. The values of other accounts
 * and of guests stand under keys of their own, made by `keyOf` from this kind and thing.
 */
const sharedNames: readonly SharedName[] = [
  { name: 'search_records', kind: 'trace', thing: 'searches' },
  { name: 'CIRCLE_SEARCH_RECORDS', kind: 'trace', thing: 'circle searches' },
  { name: 'cameraman_search_records', kind: 'trace', thing: 'order searches' },
  { name: 'TAGS_LIST', kind: 'trace', thing: 'tags' },
  { name: 'recent_poi', kind: 'trace', thing: 'places' },
  { name: 'SYSTEM_SETTING', kind: 'setting', thing: 'switches' },
  { name: 'PUBLISH_SERIES', kind: 'draft', thing: 'PUBLISH_SERIES' },
  { name: 'NOT_PUBLISH_SERIES', kind: 'draft', thing: 'NOT_PUBLISH_SERIES' },
]

/** The account whose values the shared names hold. Empty: an earlier version wrote them, which kept one set for all accounts. */
const ownerKey = 'shared_names_owner'
/** The owner while the accounts change. If that is interrupted, no value is lost: each was copied to the key of its own account before. */
const nobody = 'nobody'

/** The key that holds an account's value right now. Ask it each time: another window may sign in another account. */
export function placeOf(key: string): string {
  const owner = PreferencesStore.getString(ownerKey)
  return sharedNames.find(({ kind, thing }) => key === keyOf(kind, owner, thing))?.name ?? key
}

/**
 * Call it after a login and at each start. It moves the values of another account from the shared names to that account's own keys,
 * and those of this account to the shared names. The app may be closed, or its storage be full, between any two steps. So no value is
 * overwritten before it was copied, and `placeOf` never leads to the values of another account.
 */
export function takeSharedNames() {
  const account = AppGlobals.currentUser?.username
  const owner = PreferencesStore.getString(ownerKey)
  if (!account || owner === account) return
  const copy = (from: string, to: string) =>
    PreferencesStore.putString(to, PreferencesStore.getString(from) || undefined)
  const setAside = ({ name, kind, thing }: SharedName) => {
    const place = keyOf(kind, owner || account, thing)
    return (!owner && PreferencesStore.getString(place) !== '') || copy(name, place)
  }
  if (owner !== nobody && !(sharedNames.every(setAside) && PreferencesStore.putString(ownerKey, nobody))) return
  const isThere = sharedNames.every(({ name, kind, thing }) => copy(keyOf(kind, account, thing), name))
  if (!isThere || !PreferencesStore.putString(ownerKey, account)) return
  for (const { kind, thing } of sharedNames) PreferencesStore.remove(keyOf(kind, account, thing))
}

/** Keys of the `PreferencesStore` for values that belong to one account. Other accounts on this phone never read them. */
export class AccountKeys {
  constructor(private readonly kind: string) {}

  /** A key that stays the same when another account signs in. `placeOf` tells which key holds its value by then. */
  lasting = (thing: string, account = presentAccount()) => keyOf(this.kind, account, thing)

  of = (thing: string) => placeOf(this.lasting(thing))

  ofAll = () => [...PreferencesStore.keys(`${this.kind} `), ...this.shared.map(({ name }) => name)]

  /** Call it when a guest has logged in: moves the guest's values to the account. `replaces`: also over values that it has already. */
  takeOver({ replaces = false } = {}) {
    const ofGuest = this.lasting('', guest)
    for (const key of PreferencesStore.keys(ofGuest)) {
      const own = this.of(key.slice(ofGuest.length))
      if (replaces || !PreferencesStore.getString(own)) PreferencesStore.putString(own, PreferencesStore.getString(key))
      PreferencesStore.remove(key)
    }
  }

  forget(account: string) {
    const shared = this.shared.map(({ thing }) => placeOf(this.lasting(thing, account)))
    for (const key of [...shared, ...PreferencesStore.keys(this.lasting('', account))]) PreferencesStore.remove(key)
  }

  private get shared() {
    return sharedNames.filter(({ kind }) => kind === this.kind)
  }
}

/** Searches, tags and recent places of an account. */
export const traces = new AccountKeys('trace')
/** The settings of an account on this phone. */
export const ownSettings = new AccountKeys('setting')
