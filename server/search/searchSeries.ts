/*
 * Turns a search request into an ordered list of series. Keywords that name a region, a category
 * or a style become yes-or-no filters, together with those read from the request's parameters, and
 * a series has to pass all of them. The remaining words are then matched against a text composed
 * from the series, its options and its author's nickname. The result is sorted newest first, and
 * later sorts build on that order, since sorting in JavaScript is stable.
 */
import { noPriceCap } from '../../src/agreed/prices.ts'
import type { Call } from '../call.ts'
import { timeOf } from '../clock.ts'
import { newestFirst } from '../entries/newestFirst.ts'
import { optionName, seriesSettings } from '../entries/seriesSettings.ts'
import type { Ground } from '../ground.ts'
import { citiesIn } from '../map/divisions.ts'
import { codeOf, isSameRegion } from '../map/isSameRegion.ts'
import { isBookableOn } from '../orders/bookableDays.ts'
import { priceRange, seriesFigures } from '../records/seriesFigures.ts'
import type { Series } from '../tables/series.ts'
import { findByWords } from './findByWords.ts'
import { readKeywords } from './readKeywords.ts'

type Filter = (series: Series) => boolean

/** Codes of categories and styles: they filter, and are no words. */
const looks = new Set([seriesSettings.category, seriesSettings.style].flatMap(({ data }) => Object.keys(data)))

/** `20260620` */
function dayOf(text: unknown): string | undefined {
  // `20260620` becomes `2026-06-20`. Text that is not exactly eight digits passes through
  // unchanged, so `timeOf` has the last word on whether it is a day.
  const day = String(text).replace(/^(\d{4})(\d\d)(\d\d)$/, '$1-$2-$3')
  return timeOf(day) === undefined ? undefined : day
}

/** Values that cannot be read are ignored. */
function filtersOf(server: Ground, call: Call): Filter[] {
  // A missing or unreadable number becomes NaN. Comparisons with NaN are false, so the conditions
  // below then leave the filter out.
  const numberOf = (key: string) => Number.parseFloat(String(call.params[key]))
  const codesOf = (key: string) => call.list(key, 20).filter(optionName)
  const [floor, cap, people] = [numberOf('price_floor'), numberOf('price_cap'), numberOf('peoples')]
  const [scenes, services] = [codesOf('sence'), codesOf('type')]
  const [extras, clients] = [codesOf('addtional'), codesOf('client')]
  const day = dayOf(call.params.tm)
  // Scenes and services are alternatives: one match is enough. Extras and clients must all be
  // offered; `every` is true for an empty list, so these two need no condition in front. Both
  // price limits look at `min_price`, so a series starting at 400 fails a floor of 500, however
  // dear its other packages are.
  const filters: (Filter | false)[] = [
    call.params.flash_order === 'true' && (({ form }) => form.flash === '1'),
    floor > 0 && ((series) => Number(priceRange(series).min_price) >= floor),
    cap < noPriceCap && ((series) => Number(priceRange(series).min_price) <= cap),
    people > 0 && (({ form }) => form.packages.some((item) => Number(item.people_numbers) >= people)),
    scenes.length > 0 && (({ form }) => scenes.includes(form.scene)),
    services.length > 0 && (({ form }) => services.includes(form.service)),
    ({ form }) => extras.every((code) => form.others.includes(code)),
    ({ form }) => clients.every((code) => form.server_limit.includes(code)),
    day !== undefined && ((series) => isBookableOn(server, series, day)),
  ]
  return filters.filter((filter) => filter !== false)
}

/**
 * The line breaks keep the end of one part from running into the next. Missing names become empty
 * lines, as `join` writes undefined as nothing.
 */
function textOf({ store }: Ground, { author, form }: Series): string {
  const options = [form.category, form.style, form.scene, form.service, form.members, form.others, form.server_limit]
  const { provinceName, cityName, areaName } = form.limit
  const nickname = store.tables.accounts.get(author)?.nickname
  const names = [provinceName, cityName, areaName, form.place_name, form.place_address, nickname]
  return [form.title, form.desc, ...options.flat().map(optionName), ...names].join('\n')
}

/** The series on sale that a request asks for, best first. */
export function searchSeries(server: Ground, call: Call): Series[] {
  const { relations } = server
  const { words, regions } = readKeywords(call)
  const filters: Filter[] = [
    ...regions.map(
      (code): Filter =>
        ({ form }) =>
          isSameRegion(codeOf(form.limit), code),
    ),
    ...words
      .filter((word) => looks.has(word))
      .map(
        (code): Filter =>
          ({ form }) =>
            form.category === code || form.style.includes(code),
      ),
    ...filtersOf(server, call),
  ]
  const wanted = relations
    .allSeries()
    .filter((series) => series.isOnSale && !relations.isGone(series) && filters.every((filter) => filter(series)))
  const texts = words.filter((word) => !looks.has(word))
  // This order decides between equals in the last sort below, so it is needed for the other orders
  // too.
  const found = findByWords(wanted, texts, (series) => textOf(server, series)).sort((one, other) =>
    newestFirst(one.thing, other.thing),
  )
  const order = call.params.order_by
  if (order === 'upload_tm') return found.map(({ thing }) => thing)
  const figure = order === 'sales' ? 'sales' : 'grade'
  // Without `strictly`, the best match comes before the highest grade. A series in a city that the text names gets as many points as one
  // that has all words. Of two equal matches, the one with more of the words in its title comes first.
  const isByFit = figure === 'grade' && call.params.strictly !== '1'
  // With three words left, a series in a named city gets 3 points on top of its fit. The bonus
  // grows with the number of words, so it keeps its weight in longer searches.
  const cities = citiesIn(texts.join(' '))
  const isThere = ({ form }: Series) => cities.some((code) => isSameRegion(codeOf(form.limit), code))
  const titled = findByWords(isByFit ? wanted : [], texts, ({ form }) => form.title)
  const fitOfTitle = new Map(titled.map(({ thing, fit }) => [thing, fit]))
  // By sales or with `strictly`, `fit` is 0 for every series, so that the figure decides.
  return found
    .map(({ thing, fit }) => ({
      thing,
      fit: isByFit ? fit + (isThere(thing) ? texts.length : 0) : 0,
      titleFit: fitOfTitle.get(thing) ?? 0,
      value: Number(seriesFigures(server, thing)[figure]),
    }))
    .sort((one, other) => other.fit - one.fit || other.titleFit - one.titleFit || other.value - one.value)
    .map(({ thing }) => thing)
}
