/*
 * Reads one series for its photographer's list, with the monthly figure as whole-number text.
 */
import { decimal, type FieldReader, integer, orText, printed, recordOf, required, text } from '@/models/decodeRecord'
import { images } from '@/models/ImageItem'
import { categoryName } from './categoryName'

/**
 * A value of 12.6 becomes "13"; one that can't be read as a number stays undefined here.
 */
const rounded: FieldReader<string> = (value) => orText(decimal)(value)?.toFixed(0)

/** A series in the list of its photographer. */
export class SeriesSummary extends recordOf({
  spu_id: text,
  title: text,
  category: categoryName,
  monthly: required(rounded),
  rate: text,
  grade: text,
  /** "0" on sale, "1" off sale. */
  is_online: text,
  story_cnt: integer,
  min_price: text,
  max_price: text,
  rank_num: printed,
  imgs: images,
}) {
  /**
   * A missing `is_online` counts as not on sale.
   */
  get isOnSale(): boolean {
    return this.is_online === '0'
  }
}
