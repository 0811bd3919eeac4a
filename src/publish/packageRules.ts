import type { SeriesPackage } from '@/models/series/SeriesPageRecord'
import { isFilled } from './seriesValues'

/** The form of an amount that the server accepts. */
const price = /^(0|[1-9]\d{0,8})(\.\d{1,2})?$/

/** A package cannot cost 0: there would be nothing to pay. Extra photos may be free. */
export const isPriceRight = ({ basic_price = '', extra_refinement_per_price = '' }: SeriesPackage) =>
  price.test(basic_price) && Number(basic_price) > 0 && price.test(extra_refinement_per_price)

export type PackageKey = Exclude<keyof SeriesPackage, 'num'>

const texts: readonly PackageKey[] = ['package_title', 'basic_price', 'extra_refinement_per_price']
const counts: readonly PackageKey[] = [
  'negative_numbers',
  'refinement_numbers',
  'video_long',
  'suit_numbers',
  'people_numbers',
]
const lengths: readonly PackageKey[] = ['shoot_day', 'shoot_hour']

const isWhole = (count = '') => /^\d+$/.test(count.trim())

/** Whether a length or a count is no whole number. The text stays as typed, and the page asks for whole numbers. */
export const hasFraction = (item: SeriesPackage) =>
  [...counts, ...lengths].some((key) => isFilled(item[key]) && !isWhole(item[key]))

/** Fields that are missing or invalid. A shoot lasts for hours or for days: one of the two lengths is enough. */
export const missingInPackage = (item: SeriesPackage): PackageKey[] => [
  ...texts.filter((key) => !isFilled(item[key])),
  ...counts.filter((key) => !isWhole(item[key])),
  ...(lengths.some((key) => isWhole(item[key]) && Number(item[key]) > 0) ? [] : lengths),
]

export const isPackageFilled = (item: SeriesPackage) => missingInPackage(item).length === 0
