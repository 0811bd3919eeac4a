import { listOf, record, recordOf, text } from '@/models/decodeRecord'
import { draftPhoto } from '@/storage/draftPhotos'
import { PublishExtras } from './PublishExtras'

/** A work that is not published yet. */
export class WorkDraft extends recordOf({
  title: text,
  text: text,
  /** Title and id of the series that it belongs to. */
  relate_title: text,
  relate_id: text,
  extras: record(PublishExtras),
  photos: listOf(draftPhoto),
}) {}
