import { listOf, recordOf, text } from '@/models/decodeRecord'
import { draftPhoto } from '@/storage/draftPhotos'

/** Unfinished form for a cancellation or an appeal: the customer's text, phone number and pictures. */
export class ProofDraft extends recordOf({
  /** The code of the cancel reason that the draft belongs to. */
  reason: text,
  text: text,
  mobile: text,
  photos: listOf(draftPhoto),
}) {}

export const cancelDraft = (order_id = '') => `cancel ${order_id}`
