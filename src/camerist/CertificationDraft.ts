import { restoreDraft } from '@/media/restoreDraft'
import { listOf, recordOf, text } from '@/models/decodeRecord'
import { applicationDraft } from '@/storage/DraftStore'
import { draftPhoto } from '@/storage/draftPhotos'

/** An unfinished application to become a photographer. The fields have the names of the request. */
export class CertificationDraft extends recordOf({
  real_name: text,
  birth: text,
  /** 0 not told, 1 male, 2 female. */
  gender: text,
  /** A province, or a province and a city joined by a comma. */
  address: text,
  email: text,
  homepage: text,
  /** The two sides of the identity card. */
  front: draftPhoto,
  back: draftPhoto,
  works: listOf(draftPhoto),
}) {
  /** What the user has entered takes precedence over what the server knows. */
  static async restore(known: Pick<CertificationDraft, 'birth' | 'gender'>): Promise<CertificationDraft> {
    const { birth, gender } = known
    return CertificationDraft.of({ birth, gender, ...(await restoreDraft(applicationDraft, CertificationDraft)) })
  }

  /** Whether the user has entered anything. Birthday and gender do not count, because they may come from the server. */
  get isWritten(): boolean {
    const { real_name, address, email, homepage, photos } = this
    return [real_name, address, email, homepage].some(Boolean) || photos.length > 0
  }

  get photos() {
    return [this.front, this.back, ...(this.works ?? [])].filter((photo) => photo !== undefined)
  }
}
