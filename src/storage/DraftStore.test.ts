/*
 * Checks whose draft is read, moved or deleted when accounts change. A write first waits in memory
 * under the key of the account signed in at that moment, and reaches the storage after a second,
 * or earlier when `takeOver` or `forget` is called. Reads look at the waiting drafts first.
 */
import { expect, it, vi } from 'vitest'
import { AppGlobals } from '@/models/AppGlobals'
import { UserProfile } from '@/models/UserProfile'
import { DraftStore } from './DraftStore'
import { guestMark } from './guestMark'

const signIn = (username: string) => {
  AppGlobals.currentUser = UserProfile.of({ username })
}

it('keeps the drafts of each account until they are sent or the user logs out', () => {
  vi.useFakeTimers()
  signIn('fish')
  DraftStore.write('photos 1', { marked: ['a'] })
  DraftStore.write('photos 1', { marked: ['a', 'b'] })
  DraftStore.write('photos 2', { marked: ['c'] })
  signIn('deer')
  expect(DraftStore.read('photos 1')).toBeUndefined()
  // The pause ends while deer is signed in, yet the drafts go to fish: their keys were made when
  // they were written.
  vi.advanceTimersByTime(1000)
  signIn('fish')
  expect(DraftStore.read('photos 1')).toEqual({ marked: ['a', 'b'] })
  DraftStore.write('photos 1', undefined)
  expect(DraftStore.read('photos 1')).toBeUndefined()
  DraftStore.write('photos 3', { marked: ['d'] })
  // Draft 3 is still waiting here. `forget` writes it out before deleting, so the timer cannot
  // bring it back afterwards.
  DraftStore.forget('fish')
  vi.advanceTimersByTime(1000)
  expect(['1', '2', '3'].map((id) => DraftStore.read(`photos ${id}`))).toEqual([undefined, undefined, undefined])
  vi.useRealTimers()
})

it('moves the drafts of a guest to the account that logs in, but none of other accounts', () => {
  signIn('deer')
  DraftStore.write('form', { text: 'deer' })
  AppGlobals.currentUser = undefined
  DraftStore.write('comment', { text: 'guest' })
  signIn('fish')
  DraftStore.takeOver()
  expect([DraftStore.read('comment'), DraftStore.read('form')]).toEqual([{ text: 'guest' }, undefined])
  signIn('deer')
  // The guest's key was removed when fish took over, so nothing is left to move to deer.
  DraftStore.takeOver()
  expect([DraftStore.read('comment'), DraftStore.read('form')]).toEqual([undefined, { text: 'deer' }])
})

it('stores nothing between the end of a session and the next user, who would get it, unless a guest has entered', () => {
  AppGlobals.currentUser = undefined
  AppGlobals.sessionExpiredHandled = true
  DraftStore.write('comment', { text: 'deer' })
  expect(DraftStore.read('comment')).toBeUndefined()
  guestMark.set()
  DraftStore.write('comment', { text: 'guest' })
  expect(DraftStore.read('comment')).toEqual({ text: 'guest' })
})
