import { DateUtil, formatChineseDate } from '@/core/DateUtil'
import type { SeriesPageRecord } from '@/models/series/SeriesPageRecord'
import { SeriesSettingsCache } from '@/storage/SeriesSettingsCache'

/** The answers that the settings offer for a question. */
const answersOf = (group: string) => {
  const data = SeriesSettingsCache.settings[group]?.data
  return typeof data === 'object' ? data : undefined
}

const newForm = (): SeriesPageRecord => ({
  publish_type: 'publish',
  spu_id: '',
  category: '',
  style: [],
  limit: {},
  title: '',
  scene: '',
  service: '',
  members: [],
  others: [],
  package_num: 1,
  desc: '',
  stylistic: '',
  viewfinder: '',
  introduce: '',
  place_lal: '116.397128,39.916527',
  make_tm: formatChineseDate(DateUtil.now()),
  text: '',
  packages: [],
  // All kinds of customers are accepted by default.
  server_limit: Object.keys(answersOf('server_limit') ?? {}),
  bookable: '9000',
  time: '10000',
  flash: '1',
  place_name: '',
  place_address: '',
  early: '',
  schedule_range: '',
  work_hours: '',
  workdays: [],
  can_not_reserve_days: [],
  price_float_days: {},
  cover: '',
  place_img: '',
})

/** The form of an existing series. Some servers leave out what is empty, but want the whole form back. */
export const wholeForm = (form: SeriesPageRecord): SeriesPageRecord => ({ ...newForm(), ...form })

/** The form as it is sent: keys in the order of a new form, then any others. `package_num` is the number of packages. */
export function requestOf(form: SeriesPageRecord): SeriesPageRecord {
  const keys = Object.keys(newForm()).filter((key) => key in form)
  const { packages } = form
  return {
    ...Object.fromEntries(keys.map((key) => [key, form[key]])),
    ...form,
    ...(packages && { package_num: packages.length }),
  }
}

const kindOf = (value: unknown) => (Array.isArray(value) ? 'list' : typeof value)

/** Reads a stored draft. Values of another type, written by older versions of the app, count as not filled in. */
export function readForm(stored: Record<string, unknown> = {}): SeriesPageRecord {
  const form = newForm()
  const fitting = Object.entries(stored).filter(([key, value]) => kindOf(value) === kindOf(form[key]))
  return withoutOldCodes({ ...form, ...Object.fromEntries(fitting) })
}

const codedKeys = ['category', 'style', 'scene', 'service', 'members', 'others', 'server_limit', 'bookable']

/** Leaves out the answers that the settings no longer offer. */
function withoutOldCodes(form: SeriesPageRecord): SeriesPageRecord {
  const coded = codedKeys.map((key) => {
    const answers = answersOf(key)
    const isKnown = (code: unknown) => !answers || Object.hasOwn(answers, String(code))
    const value = form[key]
    if (Array.isArray(value)) return [key, value.filter(isKnown)]
    return [key, isKnown(value) ? value : '']
  })
  return { ...form, ...Object.fromEntries(coded) }
}

export const isFilled = (value: unknown) => {
  if (typeof value === 'string') return value.trim() !== ''
  return typeof value === 'object' && value !== null && Object.keys(value).length > 0
}
