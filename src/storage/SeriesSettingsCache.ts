import { BehaviorSubject } from 'rxjs'
import { attempt } from '@/core/attempt'
import { ApiClient } from '@/net/ApiClient'
import { PreferencesStore } from './PreferencesStore'

const settingsKey = 'SERIES_SETTINGS'
const optionsKey = 'configure_status'
const statusKey = 'SERIES_STATUS'

type Texts = Record<string, string>

/** A question that the editor of a series asks, with its answers. */
interface SeriesSettingsGroup {
  name: string
  /** How it is asked: "str" takes one answer, "tag" and "list" several, everything else is a region. */
  type?: string
  min?: number
  max?: number
  /** Labels by their codes; an empty text where there is nothing to choose from. */
  data: Texts | string
  /** Only of the categories: which styles go with each. */
  choose?: Record<string, string[]>
}

/** The answers of a group: codes, and their labels at the same places. */
export interface ConfigureStatusGroup {
  name: string
  keys: string[]
  values: string[]
}

/** The groups that filters and labels use, in a fixed order. Empty until the settings have come for the first time. */
type SeriesSettingsOptions = [
  category?: ConfigureStatusGroup & Pick<SeriesSettingsGroup, 'choose'>,
  style?: { name: string; styles: Texts },
  scene?: ConfigureStatusGroup,
  service?: ConfigureStatusGroup,
  members?: ConfigureStatusGroup,
  others?: ConfigureStatusGroup,
  // "limit" and "server_limit", each only where it has answers.
  ...limits: ConfigureStatusGroup[],
]

type SeriesSettings = Record<string, SeriesSettingsGroup>

function optionsOf(settings: SeriesSettings): SeriesSettingsOptions {
  const answers = (group: string) => {
    const { name = '', data = '' } = settings[group] ?? {}
    const labels = typeof data === 'string' ? {} : data
    return { name, keys: Object.keys(labels), values: Object.values(labels) }
  }
  const style = settings.style
  return [
    { ...answers('category'), choose: settings.category?.choose },
    { name: style?.name ?? '', styles: typeof style?.data === 'object' ? style.data : {} },
    answers('scene'),
    answers('service'),
    answers('members'),
    answers('others'),
    ...[answers('limit'), answers('server_limit')].filter((group) => group.keys.length > 0),
  ]
}

let settings: SeriesSettings | undefined
let options: SeriesSettingsOptions | undefined

/** The groups of options from which a series is put together. The server sends them, and the phone keeps them. */
export const SeriesSettingsCache = {
  /** Tells when the server has sent others. On the very first start a page may be there before them. */
  received: new BehaviorSubject<void>(undefined),

  get settings(): SeriesSettings {
    settings ??= (PreferencesStore.getJson(settingsKey) ?? {}) as SeriesSettings
    return settings
  },

  get options(): SeriesSettingsOptions {
    options ??= (PreferencesStore.getJsonList(optionsKey) ?? []) as SeriesSettingsOptions
    return options
  },

  /** For what cannot do without them. It fails when there are none. */
  async ensure() {
    if (!SeriesSettingsCache.settings.category) await askForChanges()
    if (!SeriesSettingsCache.settings.category) throw new Error('The series settings have not come')
  },

  /** Asks for changes since the last time. Without an answer that can be read the stored settings hold. */
  refresh: () => attempt('SeriesSettingsCache', askForChanges),
}

async function askForChanges() {
  const isKept = SeriesSettingsCache.settings.category && SeriesSettingsCache.options.length > 0
  const status = (isKept && PreferencesStore.getString(statusKey)) || '0'
  const { data, body } = await ApiClient.get('/works/series_settings/', { status })
  const received = data as SeriesSettings | undefined
  if (!received?.category) return
  options = optionsOf(received)
  settings = received
  PreferencesStore.putJson(settingsKey, settings)
  PreferencesStore.putJsonList(optionsKey, options as object[])
  PreferencesStore.putString(statusKey, String(body.status ?? ''))
  SeriesSettingsCache.received.next()
}

/** How the company can be reached, as the server's settings tell it: "telephone", "email" and others. */
export function localContactData(): Texts {
  const data = SeriesSettingsCache.settings.contact?.data
  return typeof data === 'object' ? data : {}
}
