import { BehaviorSubject } from 'rxjs'
import { attempt } from '@/core/attempt'
import { ApiClient } from '@/net/ApiClient'
import { PreferencesStore } from './PreferencesStore'

const settingsKey = 'SERIES_SETTINGS'
/** The same groups in a fixed order. Earlier versions of the app read them from there. */
const optionsKey = 'configure_status'
const statusKey = 'SERIES_STATUS'

/** Milliseconds until the next request, as long as there are no settings. */
const pause = 5000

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

type SeriesSettings = Record<string, SeriesSettingsGroup>

const answersIn = ({ data }: Partial<SeriesSettingsGroup> = {}): Texts => (typeof data === 'object' ? data : {})

function inOrder(settings: SeriesSettings): object[] {
  const group = (key: string) => {
    const answers = answersIn(settings[key])
    return { name: settings[key]?.name ?? '', keys: Object.keys(answers), values: Object.values(answers) }
  }
  const { category, style } = settings
  return [
    { ...group('category'), choose: category?.choose },
    { name: style?.name ?? '', styles: answersIn(style) },
    ...['scene', 'service', 'members', 'others'].map(group),
    ...['limit', 'server_limit'].map(group).filter(({ keys }) => keys.length > 0),
  ]
}

let settings: SeriesSettings | undefined
let loading: Promise<void> | undefined
let nextTry: ReturnType<typeof setTimeout> | undefined

/** The groups of options from which a series is put together. The server sends them, and the phone keeps them. */
export const SeriesSettingsCache = {
  /** Emits when the server has sent new settings. Components use `useSeriesSettings`. */
  received: new BehaviorSubject<void>(undefined),

  get settings(): SeriesSettings {
    settings ??= (PreferencesStore.getJson(settingsKey) ?? {}) as SeriesSettings
    return settings
  },

  /** The answers of a group: labels by their codes. None before the settings have come. */
  answersTo: (group: string): Texts => answersIn(SeriesSettingsCache.settings[group]),

  /** For callers that need the settings: loads them if there are none yet, and throws if that fails. */
  async ensure() {
    if (!SeriesSettingsCache.settings.category) await load()
    if (!SeriesSettingsCache.settings.category) throw new Error('The series settings could not be loaded')
  },

  /** Asks for changes since the last time. If no readable answer comes, the stored settings stay. Without any, it asks again later. */
  async refresh() {
    clearTimeout(nextTry)
    await attempt('SeriesSettingsCache', load)
    if (!SeriesSettingsCache.settings.category) nextTry = setTimeout(SeriesSettingsCache.refresh, pause)
  },
}

/** Joins a request that is running. */
function load() {
  loading ??= askForChanges().finally(() => {
    loading = undefined
  })
  return loading
}

async function askForChanges() {
  const status = (SeriesSettingsCache.settings.category && PreferencesStore.getString(statusKey)) || '0'
  const { data, body } = await ApiClient.get('/works/series_settings/', { status })
  const received = data as SeriesSettings | undefined
  if (!received?.category?.data) return
  settings = received
  PreferencesStore.putJson(settingsKey, settings)
  PreferencesStore.putJsonList(optionsKey, inOrder(settings))
  PreferencesStore.putString(statusKey, String(body.status ?? ''))
  SeriesSettingsCache.received.next()
}

/** How the company can be reached, as the server's settings tell it: "telephone", "email" and others. */
export const localContactData = () => SeriesSettingsCache.answersTo('contact')
