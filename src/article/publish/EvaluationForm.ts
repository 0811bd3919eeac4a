import { listOf, record, recordOf, text } from '@/models/decodeRecord'
import { PublishExtras } from '@/publish/PublishExtras'
import { draftPhoto } from '@/storage/draftPhotos'

/** The form of an evaluation, a story or a work about a shoot. */
export class EvaluationForm extends recordOf({
  title: text,
  content: text,
  /** From "1" to "5": overall, photographer, make-up, retouching, communication. */
  stars: listOf(text),
  /** "1" forbids the photographer to share the photos. */
  allow_camerist_share: text,
  extras: record(PublishExtras),
  /** Addresses of the album's photos that were marked. */
  chosen: listOf(text),
  /** Photos of the phone. */
  photos: listOf(draftPhoto),
}) {
  override stars = ['5', '5', '5', '5', '5']
  override allow_camerist_share = '0'
}
