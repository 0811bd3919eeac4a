import { record, recordOf, required, text } from '@/models/decodeRecord'
import { images } from '@/models/ImageItem'

/** A wished time for a package. Posted unchanged, it becomes an order. */
export class ScheduleSlot extends recordOf({
  spu_id: text,
  sku_id: text,
  camerist_id: text,
  consumer_id: text,
  begin_datetime: text,
  end_datetime: text,
  status: text,
}) {}

/** A series on the wish list. */
export class SeriesCard extends recordOf({
  spu_id: text,
  camerist_id: text,
  camerist_photo: text,
  title: text,
  monthly: text,
  rate: text,
  grade: text,
  min_price: text,
  /** "0" on sale, "1" off sale. */
  is_online: text,
  is_deleted: text,
  imgs: images,
  my_wish_message: required(record(ScheduleSlot)),
}) {}
