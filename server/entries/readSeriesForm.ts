import { Answer } from '../../src/agreed/answers.ts'
import { isLonger } from '../../src/agreed/characters.ts'
import { longest } from '../../src/agreed/limits.ts'
import { mergeSeries } from '../../src/agreed/mergeSeries.ts'
import { fenOf } from '../../src/agreed/prices.ts'
import { incompleteSeries, partTitles } from '../../src/agreed/seriesParts.ts'
import { Call, Refusal } from '../call.ts'
import { timeOf, timeText } from '../clock.ts'
import type { Package, Region, Series, SeriesForm } from '../tables/series.ts'
import { seriesSettings } from './seriesSettings.ts'

const longestPlace = 200
/** The editor adds up to four, and saves a longer list as it is. */
const mostPackages = 20
const mostDays = 800

const isObject = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** Texts within a form's lists and objects: numbers are taken too, anything else counts as empty. */
const textIn = (value: unknown): string =>
  typeof value === 'string' ? value.trim() : typeof value === 'number' ? String(value) : ''

/** A field of the form whose answers are options of the settings. */
type Question = Exclude<keyof typeof seriesSettings & keyof SeriesForm, 'limit'>

/**
 * What an editor sends about a series, checked. `before`: the series as it was, whose packages keep their numbers. `former`: that one, or
 * the original of a copy.
 */
export function readSeriesForm(call: Call, before: Series | undefined, now: number, former = before): SeriesForm {
  /** An option that the settings no longer offer stays where it was chosen before. */
  const known = (question: Question, codes: readonly string[]) =>
    codes.filter(
      (code) =>
        Object.hasOwn(seriesSettings[question].data as object, code) || [former?.form[question]].flat().includes(code),
    )
  const asTyped = (key: string, length: number) => call.optionalText(key, length) ?? ''
  const text = (key: string, length: number) => asTyped(key, length).trim()
  const option = (question: Question) => known(question, [text(question, 10)])[0] ?? ''
  const options = (question: Question) => [...new Set(known(question, call.list(question, 30)))]
  const days = (value: unknown) => timeOf(textIn(value)) !== undefined && /^\d{4}-\d\d-\d\d$/.test(textIn(value))
  const { params } = call
  const title = text('title', longest.seriesTitle)
  if (!title) throw new Refusal(Answer.unfit, '请填写 title')
  const category = option('category')
  if (!category) throw new Refusal(Answer.unfit, '请选择 category')
  const prices = isObject(params.price_float_days) ? Object.entries(params.price_float_days).slice(0, mostDays) : []
  const workdays = Array.isArray(params.workdays) ? params.workdays.map(textIn) : []
  return {
    title,
    category,
    style: options('style').slice(0, seriesSettings.style.max),
    limit: readRegion(params.limit),
    scene: option('scene'),
    service: option('service'),
    members: options('members'),
    others: options('others'),
    server_limit: options('server_limit'),
    packages: readPackages(params.packages, before),
    desc: asTyped('desc', longest.seriesSection),
    stylistic: asTyped('stylistic', longest.seriesSection),
    viewfinder: asTyped('viewfinder', longest.seriesSection),
    introduce: asTyped('introduce', longest.seriesSection),
    cover: text('cover', longest.seriesSection),
    text: asTyped('text', longest.seriesNote),
    early: text('early', 20),
    place_lal: /^-?\d+(\.\d+)?,-?\d+(\.\d+)?$/.test(text('place_lal', 50)) ? text('place_lal', 50) : '0,0',
    place_name: text('place_name', longestPlace),
    place_address: text('place_address', longestPlace),
    place_img: text('place_img', longestPlace),
    make_tm: text('make_tm', 19) || timeText(now),
    bookable: option('bookable') || '9000',
    time: option('time') || '10000',
    flash: text('flash', 1) === '1' ? '1' : '0',
    schedule_range: readRange(text('schedule_range', 30)),
    work_hours: /^\d\d:\d\d,\d\d:\d\d$/.test(text('work_hours', 11)) ? text('work_hours', 11) : '08:00,18:00',
    workdays: [0, 1, 2, 3, 4, 5, 6].filter((day) => workdays.includes(String(day))),
    can_not_reserve_days: [...new Set(call.list('can_not_reserve_days', mostDays).filter(days))].sort(),
    price_float_days: Object.fromEntries(
      prices
        .filter(([day, percent]) => days(day) && /^\d{1,3}(\.\d+)?$/.test(textIn(percent)) && Number(percent) > 0)
        .map(([day, percent]) => [day, textIn(percent)]),
    ),
  }
}

/**
 * An edit sends the whole form, and in `before` the former values of what was changed. Only that is merged, for the rest may be outdated.
 * Without `before` the form replaces all.
 */
export function readSeriesEdit({ request, reply, params, account }: Call, series: Series, now: number): SeriesForm {
  const { before } = params
  const changed = isObject(before) ? Object.entries(params).filter(([key]) => Object.hasOwn(before, key)) : undefined
  const merged = mergeSeries({ ...series.form }, changed ? Object.fromEntries(changed) : params, Object(before))
  // Two phones may each have deleted the packages that the other one kept.
  if (Array.isArray(merged.packages) && merged.packages.length === 0)
    throw new Refusal(Answer.notAllowed, incompleteSeries(partTitles.packages))
  return readSeriesForm(new Call(request, reply, merged, account), series, now)
}

function readRange(text: string): string {
  const [first = '', last = ''] = text.split(',')
  return timeOf(first) !== undefined && timeOf(last) !== undefined && first <= last ? `${first},${last}` : ''
}

function readRegion(value: unknown): Region {
  const given = isObject(value) ? value : {}
  const keys = ['provinceName', 'provinceId', 'cityName', 'cityId', 'areaName', 'areaId'] as const
  const texts = keys.map((key) => [key, textIn(given[key]).slice(0, 30)] as const)
  const region = Object.fromEntries(texts.filter(([, text]) => text !== ''))
  return { provinceName: '', provinceId: '', ...region }
}

/** Numbers of deleted packages are not used again, or an old wish would book a package that it never showed. */
export const lastPackageOf = ({ form, lastPackage = 0 }: Pick<Series, 'form' | 'lastPackage'>) =>
  Math.max(lastPackage, ...form.packages.map(({ num }) => num))

function readPackages(value: unknown, series: Series | undefined): Package[] {
  const before = series?.form.packages ?? []
  const given = Array.isArray(value) ? value.filter(isObject) : []
  if (given.length === 0) throw new Refusal(Answer.unfit, '请添加 packages')
  if (given.length > mostPackages) throw new Refusal(Answer.unfit, `packages 最多 ${mostPackages} 个`)
  let next = series ? lastPackageOf(series) : 0
  const taken = new Set<number>()
  return given.map((entry) => {
    const item = readPackage(entry)
    const own = Number(textIn(entry.num))
    const keepsNumber = before.some(({ num }) => num === own) && !taken.has(own)
    const num = keepsNumber ? own : ++next
    taken.add(num)
    return { num, ...item }
  })
}

function readPackage(entry: Record<string, unknown>): Omit<Package, 'num'> {
  const count = (key: string, digits = 15) => {
    const text = textIn(entry[key])
    return /^\d+$/.test(text) && text.length <= digits ? String(Number(text)) : '0'
  }
  const price = (key: string) => (fenOf(textIn(entry[key])) === undefined ? '' : textIn(entry[key]))
  const package_title = textIn(entry.package_title)
  if (isLonger(package_title, longest.packageTitle)) throw new Refusal(Answer.unfit, 'package_title 过长')
  const basic_price = price('basic_price')
  if (!fenOf(basic_price)) throw new Refusal(Answer.unfit, 'packages 缺少 basic_price')
  const hours = count('shoot_hour', 2)
  const days = count('shoot_day', 2)
  // One of the two: days count where both are given.
  if (hours === '0' && days === '0') throw new Refusal(Answer.unfit, 'packages 缺少 shoot_hour')
  return {
    package_title,
    basic_price,
    shoot_hour: days === '0' ? hours : '',
    shoot_day: days === '0' ? '' : days,
    negative_numbers: count('negative_numbers'),
    refinement_numbers: count('refinement_numbers'),
    suit_numbers: count('suit_numbers'),
    extra_refinement_per_price: price('extra_refinement_per_price') || '0',
    people_numbers: count('people_numbers'),
    video_long: count('video_long'),
  }
}
