import { AppGlobals } from '@/models/AppGlobals'
import { appLifecycle } from '@/platform/appWindow'
import { AccountKeys, placeOf } from './AccountKeys'
import { photosIn } from './draftPhotos'
import { guestMark } from './guestMark'
import { PreferencesStore } from './PreferencesStore'

/** The form of a user who wants to become a photographer. */
export const applicationDraft = 'application'
/** Changes of the user's own profile. */
export const profileDraft = 'profile'
/** A work that is being published. */
export const workDraft = 'work'
/** What the user has written into a chat. With an empty id, the beginning of all these names. */
export const chatDraftOf = (chatId: string) => `chat ${chatId}`

/** Milliseconds until a change is written: typing changes a draft many times a second. */
const pause = 1000

const waiting = new Map<string, object | undefined>()
let timer: ReturnType<typeof setTimeout> | undefined

function writeNow() {
  clearTimeout(timer)
  timer = undefined
  for (const [key, draft] of waiting) PreferencesStore.putJson(placeOf(key), draft)
  waiting.clear()
}

// The phone may close a hidden app without notice.
appLifecycle.subscribe((state) => state === 'paused' && writeNow())

const keys = new AccountKeys('draft')

/**
 * What a user has entered but not sent yet: marks, texts, forms. One record for each account and thing, such as `photos 2026…`. It
 * outlives a reload and an expired session, and is deleted when the user logs out. A photo of the phone's library is stored as its
 * `AlbumAsset`, in a field of the kind `draftPhoto`; `restoreDraft` reads those.
 */
export const DraftStore = {
  /** The caller has to check the content: an older version of the app may have written it. */
  read(thing: string): Record<string, unknown> | undefined {
    const key = keys.lasting(thing)
    return (waiting.has(key) ? waiting.get(key) : PreferencesStore.getJson(placeOf(key))) as
      | Record<string, unknown>
      | undefined
  },

  /** The account's things that have a draft, and whose names begin like this. */
  things(beginning: string): string[] {
    writeNow()
    const own = keys.lasting('')
    return PreferencesStore.keys(own + beginning).map((key) => key.slice(own.length))
  },

  /** `undefined` deletes the draft. */
  write(thing: string, draft: object | undefined) {
    // Pages that close with their session still write. As a guest's draft, that would pass to the next user.
    if (AppGlobals.sessionExpiredHandled && !guestMark.isSet()) return
    waiting.set(keys.lasting(thing), draft)
    timer ??= setTimeout(writeNow, pause)
  },

  /** Writes pending changes at once. Call it when a draft was handed over to be sent: after a crash it would else be sent again. */
  keep: writeNow,

  /** Call it when a guest has logged in: moves the guest's drafts to the account. */
  takeOver() {
    writeNow()
    keys.takeOver({ replaces: true })
  },

  /** Ids of the library's files that are still needed by drafts, of any account. */
  neededAssets(): string[] {
    writeNow()
    return keys.ofAll().flatMap((key) => photosIn(PreferencesStore.getJson(key) ?? {}).map(({ id }) => id))
  },

  forget(account: string) {
    writeNow()
    keys.forget(account)
  },
}
