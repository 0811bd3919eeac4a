import { AppGlobals } from '@/models/AppGlobals'
import { PreferencesStore } from './PreferencesStore'

/** In place of an account, for whoever has none yet. */
const guest = 'guest'

/** Whose phone it is at the moment. */
export const presentAccount = () => AppGlobals.currentUser?.username ?? guest

const keyOf = (kind: string, account: string, thing: string) => `${kind} ${account} ${thing}`

interface SharedName {
  name: string
  kind: string
  thing: string
}

/**
 * Names that every version of the app knows. Under them stands what belongs to the account that has signed in last. That of the
 * others, and of guests, stands under a key of its owner's: of this kind, for this thing.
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

/** Whose values stand under the shared names. Empty: an earlier version has left them, which kept one set for all accounts. */
const ownerKey = 'shared_names_owner'
/** As the owner: a change of accounts was broken off, and each value stands under its owner's key, too. */
const nobody = 'nobody'

/** Where the value of an account's key stands at this moment: another window may sign in another account. */
export function placeOf(key: string): string {
  const owner = PreferencesStore.getString(ownerKey)
  return sharedNames.find(({ kind, thing }) => key === keyOf(kind, owner, thing))?.name ?? key
}

/**
 * After a login and at each start: sets aside what another account has under the shared names, and puts there what belongs to this
 * one. The app may be closed, or its storage full, between any two steps: nothing is overwritten before it is kept elsewhere, and
 * `placeOf` never leads to the values of others.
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

/** Keys of the `PreferencesStore` for what each account has of its own: whoever comes next on this phone finds nothing of it. */
export class AccountKeys {
  constructor(private readonly kind: string) {}

  /** The same also when another account has signed in: `placeOf` tells where its value stands by then. */
  lasting = (thing: string, account = presentAccount()) => keyOf(this.kind, account, thing)

  of = (thing: string) => placeOf(this.lasting(thing))

  ofAll = () => [...PreferencesStore.keys(`${this.kind} `), ...this.shared.map(({ name }) => name)]

  /** A guest has logged in: what he has left before is his. `replaces`: also where the account has the same thing already. */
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

/** What somebody has searched, and where he meets people. */
export const traces = new AccountKeys('trace')
/** How somebody wants the app to be. */
export const ownSettings = new AccountKeys('setting')
