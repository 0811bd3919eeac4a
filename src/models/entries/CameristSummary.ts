/*
 * Declares how one photographer's entry in a ranking is read, shortening its address and
 * popularity for display.
 */
import { type FieldReader, integer, numberText, recordOf, text } from '@/models/decodeRecord'
import { images } from '@/models/ImageItem'

/** 浙江省,杭州市 → 浙江杭州 */
const shortPlace: FieldReader<string> = (value) => text(value)?.replace(/[,，省市]/g, '')

const heat: FieldReader<string> = (value) => {
  const count = numberText(value)
  if (count === undefined) return undefined
  // From 10,000 on, the count is given in units of 万: 25,000 becomes "2.500万", while 980 stays
  // "980".
  return count >= 10_000 ? `${(count / 10_000).toFixed(3)}万` : count.toFixed(0)
}

/** A photographer in a ranking. */
export class CameristSummary extends recordOf({
  username: text,
  nickname: text,
  photo: text,
  address: shortPlace,
  score: text,
  fans_cnt: text,
  do_focus: text,
  rank_num: integer,
  hot_cnt: heat,
  imgs: images,
}) {}
