import { appLifecycle } from '@/platform/appWindow'
import { AccountKeys, placeOf } from './AccountKeys'
import { photosIn } from './draftPhotos'
import { PreferencesStore } from './PreferencesStore'

/** What somebody has filled in to become a photographer. */
export const applicationDraft = 'application'
/** What somebody is changing about himself. */
export const profileDraft = 'profile'
/** A work that is being published. */
export const workDraft = 'work'

/** Typing changes a draft many times a second. */
const pause = 1000

const waiting = new Map<string, object | undefined>()
let timer: ReturnType<typeof setTimeout> | undefined

function writeNow() {
  clearTimeout(timer)
  timer = undefined
  for (const [key, draft] of waiting) PreferencesStore.putJson(placeOf(key), draft)
  waiting.clear()
}

// The phone may close a hidden app without another word.
appLifecycle.subscribe((state) => state === 'paused' && writeNow())

const keys = new AccountKeys('draft')

/**
 * What somebody has begun and not sent: marks, texts, forms. One record for each account and thing, like `photos 2026…`. It
 * outlives a reload and a session that ends by itself, and goes when its writer logs out. Photos of the library stand in it as
 * they are, under a field of the kind `draftPhoto`; `restoreDraft` reads those.
 */
export const DraftStore = {
  /** Whoever reads it checks what it holds: an older version of the app may have written it. */
  read(thing: string): Record<string, unknown> | undefined {
    const key = keys.lasting(thing)
    return (waiting.has(key) ? waiting.get(key) : PreferencesStore.getJson(placeOf(key))) as
      | Record<string, unknown>
      | undefined
  },

  /** Without a draft it is over. */
  write(thing: string, draft: object | undefined) {
    waiting.set(keys.lasting(thing), draft)
    timer ??= setTimeout(writeNow, pause)
  },

  /** Writes at once what is waiting: before something leaves that must not leave twice. */
  keep: writeNow,

  /** A guest has logged in: what he has written before is his. */
  takeOver() {
    writeNow()
    keys.takeOver({ replaces: true })
  },

  /** Ids of the library's files that drafts of any account hold. */
  neededAssets(): string[] {
    writeNow()
    return keys.ofAll().flatMap((key) => photosIn(PreferencesStore.getJson(key) ?? {}).map(({ id }) => id))
  },

  forget(account: string) {
    writeNow()
    keys.forget(account)
  },
}
