import { decimal, integer, printed, recordOf, text } from '@/models/decodeRecord'
import { images } from '@/models/ImageItem'
import { categoryName } from './categoryName'

/** A series in a list of those nearby, or in search results. */
export class SeriesFeedItem extends recordOf({
  spu_id: text,
  camerist_id: text,
  nickname: text,
  photo: text,
  title: text,
  category: categoryName,
  style: text,
  limit: text,
  /** Kilometres from the place that was asked for. */
  spu_radius: decimal,
  price: text,
  min_price: text,
  max_price: text,
  grade: text,
  rate: text,
  monthly: text,
  sales: text,
  story_cnt: integer,
  rank_num: printed,
  status: text,
  make_tm: text,
  begin_tm: text,
  upload_tm: text,
  imgs: images,
}) {}
