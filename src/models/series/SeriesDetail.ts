import { fromKeys, recordOf, text } from '@/models/decodeRecord'
import { FeedEntry } from '@/models/entries/FeedEntry'

/** A series among the entries of a feed. Here even lists and objects come as texts. */
export class SeriesDetail extends recordOf(
  {
    id: fromKeys(text, 'spu_id'),
    camerist_id: text,
    title: text,
    /** What is shared: the description. */
    text,
    category: text,
    style: text,
    scene: text,
    service: text,
    members: text,
    others: text,
    limit: text,
    server_limit: text,
    package_num: text,
    grade: text,
    rate: text,
    monthly: text,
    sales: text,
    desc: text,
    stylistic: text,
    viewfinder: text,
    introduce: text,
    early: text,
    place_name: text,
    place_address: text,
    place_lal: text,
    bookable: text,
    flash: text,
    schedule_range: text,
    work_hours: text,
    workdays: text,
    can_not_reserve_days: text,
    price_float_days: text,
    make_tm: text,
    upload_tm: text,
  },
  FeedEntry,
) {}
