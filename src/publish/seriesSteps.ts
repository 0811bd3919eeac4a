import { partTitles, type SeriesSection } from '@/agreed/seriesParts'
import { type RouteName, RouteTable } from '@/core/RouteTable'
import { SeriesType } from '@/models/SeriesType'
import type { SeriesPageRecord } from '@/models/series/SeriesPageRecord'
import { SeriesSettingsCache } from '@/storage/SeriesSettingsCache'
import { isPackageFilled, isPriceRight } from './packageRules'
import type { SectionImages } from './SeriesPublishForm'
import { isFilled } from './seriesValues'

/** One page of the series editor. */
export interface SeriesStep {
  /** Shown in the edit menu, and in the message that the step is incomplete. */
  title: string
  route: RouteName
  /** The keys of the form that it edits. Five steps share a page, and also edit the photos of a section. */
  keys: readonly string[]
  section?: SeriesSection
  /** Whether nothing is missing that customers need. */
  isComplete(form: SeriesPageRecord, images: SectionImages): boolean
  /** Whether 保存 accepts the step in the editor of an existing series or a copy. It asks for less than `isComplete`. */
  isSavable?(form: SeriesPageRecord): boolean
  /**
   * Whether an existing series may be published with it. It asks for less than `isComplete`: staff may have deleted photos, and the
   * settings may ask for more than before.
   */
  isPublishable?(form: SeriesPageRecord): boolean
  /** Progress of the series at this step, from 0 to 1. Only for steps that are not in `seriesSteps`: they lead on to the last step. */
  progress?: number
}

const allFilled = (form: SeriesPageRecord, ...keys: string[]) => keys.every((key) => isFilled(form[key]))

/** Whether a question has the minimum number of answers that the settings ask for. */
export function isAnswered(form: SeriesPageRecord, key: string): boolean {
  const { min = 0 } = SeriesSettingsCache.settings[key] ?? {}
  const value = form[key]
  return min <= (Array.isArray(value) ? value.length : Number(isFilled(value)))
}

const questions = ['category', 'style', 'limit', 'scene', 'service', 'members', 'others']

const bookingRules = ['bookable', 'flash', 'schedule_range', 'workdays', 'work_hours']

const textSection = (key: string, section: SeriesSection): SeriesStep => {
  // Spaces alone count as a text, too.
  const hasText = (form: SeriesPageRecord) => Boolean(form[key])
  return {
    title: partTitles[section],
    route: RouteTable.publishDetailPage,
    keys: [key],
    section,
    isComplete: (form, images) => hasText(form) && images[section].length > 0,
    isPublishable: hasText,
  }
}

const hasQuestionsAnswered = (form: SeriesPageRecord) =>
  allFilled(form, 'title', 'category', 'style', 'limit', 'scene', 'service') &&
  Array.isArray(form.members) &&
  Array.isArray(form.others)

/** The steps of a new series, in this order. For an existing series, a menu offers them. */
export const seriesSteps: readonly SeriesStep[] = [
  {
    title: '基本信息',
    route: RouteTable.publishSeriesPage,
    keys: ['title', ...questions],
    isComplete: (form) => hasQuestionsAnswered(form) && questions.every((key) => isAnswered(form, key)),
    isSavable: ({ title }) => isFilled(title),
    isPublishable: hasQuestionsAnswered,
  },
  textSection('desc', 'desc'),
  textSection('stylistic', 'stylistic'),
  textSection('viewfinder', 'view'),
  textSection('introduce', 'intro'),
  {
    title: partTitles.cover,
    route: RouteTable.publishDetailPage,
    keys: ['cover'],
    section: 'cover',
    isComplete: (_, { cover }) => cover.length > 0,
    isPublishable: () => true,
  },
  {
    title: partTitles.packages,
    route: RouteTable.addSetsPage,
    keys: ['packages'],
    isComplete: ({ packages = [] }) =>
      packages.length > 0 && packages.every((item) => isPackageFilled(item) && isPriceRight(item)),
  },
  { title: '服务人群', route: RouteTable.serviceCrowdPage, keys: ['server_limit'], isComplete: () => true },
  {
    title: '预订设置',
    route: RouteTable.bookingSettingPage,
    keys: bookingRules,
    isComplete: (form) => allFilled(form, ...bookingRules),
  },
  {
    title: '可约日期',
    route: RouteTable.specialDataSettingPage,
    keys: ['can_not_reserve_days', 'price_float_days'],
    isComplete: () => true,
  },
  {
    title: '集合地点',
    route: RouteTable.addAssembleStationPage,
    keys: ['place_lal', 'place_name', 'place_address', 'place_img', 'early', 'text'],
    isComplete: (form) => allFilled(form, 'place_lal', 'place_name', 'place_address', 'early'),
  },
]

/** Optional: opens from the calendar of bookable days. */
export const specialPriceStep: SeriesStep = {
  title: '特殊日期价格设置',
  route: RouteTable.specialDataPricePage,
  keys: ['price_float_days'],
  isComplete: () => true,
  progress: 1,
}

/** The covers alone, on a page of their own. */
export const coverStep: SeriesStep = {
  title: partTitles.cover,
  route: RouteTable.setCoverPage,
  keys: [],
  isComplete: (_, { cover }) => cover.length > 0,
  progress: 10 / 11,
}

/** From 0 to 1. */
export const progressOf = (step: SeriesStep) => step.progress ?? (seriesSteps.indexOf(step) + 1) / seriesSteps.length

export const stepAfter = (step: SeriesStep) =>
  step.progress ? seriesSteps.at(-1) : seriesSteps[seriesSteps.indexOf(step) + 1]

/** The arguments of a step's page: the five sections share a route. */
export const pageIndexOf = ({ section }: SeriesStep) =>
  section && { pageIndex: seriesSteps.filter((step) => step.section).findIndex((step) => step.section === section) }

export const stepOf = (route: RouteName, pageIndex = 0) =>
  [...seriesSteps, specialPriceStep, coverStep].filter((step) => step.route === route)[pageIndex] as SeriesStep

/** The first step that keeps a series from being published. */
export const firstIncompleteStep = (form: SeriesPageRecord, images: SectionImages, type: SeriesType) =>
  seriesSteps.find(
    (step) => !((type !== SeriesType.Publish && step.isPublishable?.(form)) || step.isComplete(form, images)),
  )
