import { expect, it } from 'vitest'
import { AppGlobals } from '@/models/AppGlobals'
import { UserProfile } from '@/models/UserProfile'
import { traces } from './AccountKeys'
import { PreferencesStore } from './PreferencesStore'
import { SystemSettingsStore } from './SystemSettingsStore'

const use = (username?: string) => {
  AppGlobals.currentUser = username ? UserProfile.of({ username }) : undefined
}
const words = () => PreferencesStore.getStringList(traces.of('words'))
const search = (word: string) => PreferencesStore.putStringList(traces.of('words'), [word])

it('gives what a guest has left to a new account, and never in the place of what an account has', () => {
  search('西湖')
  use('fish')
  traces.takeOver()
  expect(words()).toEqual(['西湖'])
  use()
  expect(words()).toEqual([])
  search('胶片')
  use('fish')
  traces.takeOver()
  expect(words()).toEqual(['西湖'])
  use('deer')
  traces.takeOver()
  expect(words()).toEqual([])
})

it('leaves an account its switches, also when it has logged out', () => {
  use('fish')
  SystemSettingsStore.save({ notification_like: false })
  traces.forget('fish')
  use('deer')
  expect(SystemSettingsStore.load()).toEqual({})
  use('fish')
  expect(SystemSettingsStore.load()).toEqual({ notification_like: false })
})
