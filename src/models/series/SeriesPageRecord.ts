import type { AreaInfo } from '@/models/AreaInfo'

/** A package of a series. */
export interface SeriesPackage {
  /** A permanent number, by which orders and wishes refer to the package. It is not the position: other packages may have been deleted. */
  num?: number
  package_title?: string
  basic_price?: string
  /** Empty when the shoot is counted in days. */
  shoot_hour?: string
  shoot_day?: string
  negative_numbers?: string
  refinement_numbers?: string
  suit_numbers?: string
  extra_refinement_per_price?: string
  people_numbers?: string
  video_long?: string
}

/**
 * Everything about a series, as its page shows it. The record stays as it was received, also with keys that the app does not know:
 * the editor changes some fields, and a copy of the series is sent with all of them. A draft has only some of them yet.
 */
export interface SeriesPageRecord {
  spu_id?: string
  camerist_id?: string
  nickname?: string
  photo?: string
  title?: string
  /** "1" off sale. */
  is_online?: string
  grade?: string
  rate?: string
  monthly?: string
  limit?: Pick<AreaInfo, 'provinceName' | 'provinceId' | 'cityName' | 'cityId' | 'areaName' | 'areaId'>
  packages?: SeriesPackage[]

  // Codes of the series settings.
  style?: string[]
  scene?: string
  service?: string
  members?: string[]
  others?: string[]
  server_limit?: string[]

  desc?: string
  stylistic?: string
  viewfinder?: string
  introduce?: string
  /** How to get to the meeting place. */
  text?: string
  place_name?: string
  place_address?: string
  /** Longitude first. */
  place_lal?: string

  schedule_range?: string
  /** A code of the settings: how many days ahead. */
  bookable?: string
  work_hours?: string
  workdays?: number[]
  can_not_reserve_days?: string[]
  /** For customers: the days on which a package cannot be booked, though a shorter one may fit. By the `num` of the package. */
  full_days?: Record<string, string[]>
  price_float_days?: Record<string, string>

  /** Addresses, records of pictures, or pictures on the phone. */
  desc_imgs?: unknown[]
  style_imgs?: unknown[]
  view_imgs?: unknown[]
  intro_imgs?: unknown[]
  cover_imgs?: unknown[]

  [key: string]: unknown
}
