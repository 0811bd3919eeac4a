import { ownSettings } from './AccountKeys'
import { PreferencesStore } from './PreferencesStore'

const key = () => ownSettings.of('switches')

/** Which news the phone announces: all, unless switched off. */
export class NotificationSettings {
  notification_like = true
  notification_attention = true
  notification_review = true
  notification_at = true
  notification_dynamic = true

  static fromJson(json: Record<string, unknown>): NotificationSettings {
    const settings = new NotificationSettings()
    for (const name of Object.keys(settings) as (keyof NotificationSettings)[]) settings[name] = json[name] !== false
    return settings
  }
}

/** The switches of the settings pages, kept on the phone for each account. */
export const SystemSettingsStore = {
  load: (): Record<string, unknown> => PreferencesStore.getJson(key()) ?? {},

  /** Each page saves its own switches; those of the others stay. */
  save(switches: object) {
    PreferencesStore.putJson(key(), { ...SystemSettingsStore.load(), ...switches })
  },
}
