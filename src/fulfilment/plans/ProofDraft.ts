import { listOf, recordOf, text } from '@/models/decodeRecord'
import { draftPhoto } from '@/storage/draftPhotos'

/** What a customer says and shows about a shoot that he calls off, until it is sent. */
export class ProofDraft extends recordOf({
  /** The code of the reason that it is for. */
  reason: text,
  text: text,
  mobile: text,
  photos: listOf(draftPhoto),
}) {}

export const cancelDraft = (order_id = '') => `cancel ${order_id}`
