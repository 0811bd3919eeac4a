import { noPriceCap } from '@/agreed/prices'

/** Filters for series. The fields have the names of the request. */
export interface SearchFilter {
  /** Codes of options, as in the next three fields. */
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

/** Whether the filter excludes any series. */
export const isFiltering = ({ flash_order, price_floor, price_cap, peoples, ...options }: SearchFilter) =>
  flash_order ||
  price_floor > lowestPrice ||
  price_cap < noPriceCap ||
  peoples > 0 ||
  Object.values(options).some((codes) => codes.length > 0)

/** The options to choose from, by their names in the request: their title, and the group of the settings that has them. */
export const filterGroups = {
  sence: { title: '拍摄场景', group: 'scene' },
  type: { title: '服务形式', group: 'service' },
  addtional: { title: '附加服务', group: 'others' },
  client: { title: '服务人群', group: 'server_limit' },
}

export type OptionKey = keyof typeof filterGroups
