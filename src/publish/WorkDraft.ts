import { listOf, record, recordOf, text } from '@/models/decodeRecord'
import { draftPhoto } from '@/storage/draftPhotos'
import { PublishExtras } from './PublishExtras'

/** What a photographer has put together of a work. */
export class WorkDraft extends recordOf({
  title: text,
  text: text,
  /** Of the series that it belongs to. */
  relate_title: text,
  relate_id: text,
  extras: record(PublishExtras),
  photos: listOf(draftPhoto),
}) {}
