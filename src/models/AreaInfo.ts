import { recordOf, text } from './decodeRecord'

/** A region by its levels. Levels that were not chosen are unset. */
export class AreaInfo extends recordOf({
  provinceName: text,
  provinceId: text,
  cityName: text,
  cityId: text,
  areaName: text,
  areaId: text,
}) {}
