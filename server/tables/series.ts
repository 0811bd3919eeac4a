import type { SeriesSection } from '../../src/agreed/seriesParts.ts'
import type { EntryBase } from './entryBase.ts'
import type { Picture } from './pictures.ts'

/** A place in the national division; levels that were not chosen are missing. */
export interface Region {
  provinceName: string
  provinceId: string
  cityName?: string
  cityId?: string
  areaName?: string
  areaId?: string
}

export interface Package {
  /** Never given to another package of the series: orders and wishes name it. */
  num: number
  package_title: string
  basic_price: string
  /** Either hours or days are filled. */
  shoot_hour: string
  shoot_day: string
  negative_numbers: string
  refinement_numbers: string
  suit_numbers: string
  extra_refinement_per_price: string
  people_numbers: string
  video_long: string
}

/**
 * What a photographer fills in about a series. It has the names and kinds of the editor's form, since the form comes back
 * to the editor as it was sent, and an order keeps a copy of it.
 */
export interface SeriesForm {
  title: string
  category: string
  style: string[]
  limit: Region
  scene: string
  service: string
  members: string[]
  others: string[]
  server_limit: string[]
  packages: Package[]
  desc: string
  stylistic: string
  viewfinder: string
  introduce: string
  cover: string
  /** How to get to the meeting place. */
  text: string
  early: string
  place_lal: string
  place_name: string
  place_address: string
  place_img: string
  make_tm: string
  bookable: string
  time: string
  flash: string
  schedule_range: string
  work_hours: string
  /** 0 Sunday to 6 Saturday */
  workdays: number[]
  can_not_reserve_days: string[]
  /** Day to percentage of the price. */
  price_float_days: Record<string, string>
}

export interface Series extends EntryBase {
  kind: 'series'
  isOnSale: boolean
  form: SeriesForm
  /** The highest number that a package has ever had: wishes and open booking pages may still name it. */
  lastPackage?: number
  sections: Record<SeriesSection, Picture[]>
}
