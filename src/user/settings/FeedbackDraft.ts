import { listOf, recordOf, text } from '@/models/decodeRecord'
import { draftPhoto } from '@/storage/draftPhotos'

/** What somebody is telling the service, until it is sent. */
export class FeedbackDraft extends recordOf({
  kind: text,
  text: text,
  mobile: text,
  photos: listOf(draftPhoto),
}) {}
