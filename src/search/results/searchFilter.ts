import { type ConfigureStatusGroup, SeriesSettingsCache } from '@/storage/SeriesSettingsCache'

/** What series have to offer. The names are those of the request. */
export interface SearchFilter {
  /** Codes of options, like those that follow. */
  sence: string[]
  type: string[]
  addtional: string[]
  client: string[]
  flash_order: boolean
  /** In yuan. */
  price_floor: number
  price_cap: number
  peoples: number
}

/** From here on no price is too high. */
export const noPriceCap = 1000

const lowestPrice = 10

export const noFilter: Readonly<SearchFilter> = {
  sence: [],
  type: [],
  addtional: [],
  client: [],
  flash_order: false,
  price_floor: lowestPrice,
  price_cap: noPriceCap,
  peoples: 0,
}

export const clearedFilter: Readonly<SearchFilter> = { ...noFilter, price_floor: 0 }

/** Whether it leaves anything out. */
export const isFiltering = ({ flash_order, price_floor, price_cap, peoples, ...options }: SearchFilter) =>
  flash_order ||
  price_floor > lowestPrice ||
  price_cap < noPriceCap ||
  peoples > 0 ||
  Object.values(options).some((codes) => codes.length > 0)

export type OptionKey = 'sence' | 'type' | 'addtional' | 'client'

/** The groups of options to choose from. One that the server does not offer is left out. */
export function filterGroups(): { title: string; key: OptionKey; group: ConfigureStatusGroup }[] {
  const [, , scene, service, , others, ...limits] = SeriesSettingsCache.options
  const groups = [
    { title: '拍摄场景', key: 'sence', group: scene },
    { title: '服务形式', key: 'type', group: service },
    { title: '附加服务', key: 'addtional', group: others },
    { title: '服务人群', key: 'client', group: limits.at(-1) },
  ] as const
  return groups.flatMap(({ group, ...rest }) => (group && group.keys.length > 0 ? [{ ...rest, group }] : []))
}
