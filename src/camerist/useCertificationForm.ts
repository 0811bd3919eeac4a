import { useState } from 'react'
import { attempt } from '@/core/attempt'
import { useOwned } from '@/core/bloc/useBloc'
import { pickImages } from '@/media/picker/pickImages'
import { assetsOf, recordsFromAssets } from '@/media/picker/recordsFromAssets'
import { heldPhotos } from '@/media/upload/heldPhotos'
import type { UploadedImage } from '@/models/UploadedImage'
import { closeKeyboard } from '@/platform/closeKeyboard'
import { type AlbumAsset, photoLibrary } from '@/platform/media/photoLibrary'
import { applicationDraft } from '@/storage/DraftStore'
import { useDraftForm, usePageDraft } from '@/storage/usePageDraft'
import { CertificationDraft } from './CertificationDraft'
import { photosAreTaken, takePhotos } from './takePhotos'

type Side = 'front' | 'back'

async function dropLeftOver() {
  await photosAreTaken()
  await photoLibrary.dropWithheld(await heldPhotos())
}

/** The state of the application form for photographers. */
export function useCertificationForm(draft: CertificationDraft) {
  usePageDraft(applicationDraft)
  const [form, change, latest] = useDraftForm(applicationDraft, CertificationDraft, draft)
  const [works, setWorks] = useState(() => recordsFromAssets(draft.works ?? []))
  // Pictures of the identity card are kept for this form only: deletes them when it closes, unless an upload needs them.
  useOwned(() => ({ close: () => attempt('dropWithheld', dropLeftOver) }))

  const showWorks = (photos: AlbumAsset[]) => {
    setWorks((before) => recordsFromAssets(photos, before))
    change({ works: photos })
  }

  return {
    form,
    works,
    /** The latest form, also if React has not rendered it yet. */
    read: () => latest.current,
    change,
    changeWorks(images: UploadedImage[]) {
      const { works: before = [] } = latest.current
      const chosen = assetsOf(images)
      // Shows all at once: the user may open the picker again before they are checked, and it begins with the shown ones.
      showWorks(chosen)
      const refuse = (refused: AlbumAsset) =>
        showWorks((latest.current.works ?? []).filter((photo) => photo !== refused))
      takePhotos(
        chosen.filter((photo) => !before.includes(photo)),
        { refuse },
      )
    },
    async pickSide(side: Side) {
      closeKeyboard()
      const picked = await pickImages(1, { withholds: 'chosen' })
      takePhotos(picked ?? [], { take: (photo) => change({ [side]: photo }) })
    },
    async choose(key: 'birth' | 'gender' | 'address', ask: (present?: string) => Promise<string | undefined>) {
      const chosen = await ask(form[key])
      if (chosen !== undefined) change({ [key]: chosen })
    },
  }
}
