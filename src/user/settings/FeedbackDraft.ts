import { listOf, recordOf, text } from '@/models/decodeRecord'
import { draftPhoto } from '@/storage/draftPhotos'

/** Feedback that the user has not sent yet. */
export class FeedbackDraft extends recordOf({
  kind: text,
  text: text,
  mobile: text,
  photos: listOf(draftPhoto),
}) {}
