import { useState } from 'react'
import { eventBus, SeriesChangedEvent } from '@/core/eventBus'
import { navigator } from '@/core/navigator'
import { useSubject } from '@/core/useSubject'
import type { SeriesPageRecord } from '@/models/series/SeriesPageRecord'
import type { UploadedImage } from '@/models/UploadedImage'
import { draftPictures, useDraftPictures } from '@/publish/draftPictures'
import { openStep } from '@/publish/openSeriesEditor'
import { noImages, type SectionImages, SeriesPublishForm } from '@/publish/SeriesPublishForm'
import { SeriesType } from '@/publish/SeriesType'
import { pageIndexOf, progressOf, type SeriesStep, seriesSteps } from '@/publish/seriesSteps'
import type { SeriesSection } from '@/works/SeriesPageBloc'

function saveMark(step: SeriesStep) {
  const [cover] = draftPictures().sections.cover
  SeriesPublishForm.saveProgressMark({
    progress: progressOf(step),
    route: step.route,
    page: pageIndexOf(step)?.pageIndex ?? 0,
    cover: cover?.img_url,
  })
}

/**
 * What a step of the editor works with. In a new series each change is kept at once, so every way out is free. In an old one
 * 保存 hands the changes to the menu, and Back drops them.
 */
export function useSeriesStep(step: SeriesStep, series_type: SeriesType) {
  const isNew = series_type === SeriesType.Publish
  const [written] = useState(() => SeriesPublishForm.of(series_type))
  const stored = useSubject(written.form, (form) => form)
  const storedImages = useSubject(written.images, (images) => images)
  const [changes, setChanges] = useState<Partial<SeriesPageRecord>>({})
  const [changedImages, setChangedImages] = useState<Partial<SectionImages>>({})
  const [showsWarning, setWarning] = useState(false)
  const draftImages = useDraftPictures()

  const form: SeriesPageRecord = { ...stored, ...changes }
  const images = isNew ? (draftImages ?? noImages) : { ...storedImages, ...changedImages }
  const isComplete = step.isComplete(form, images)

  return {
    step,
    isNew,
    form,
    images,
    /** The photos of a new series have not come from the server yet. */
    areImagesKnown: !isNew || draftImages !== undefined,
    showsWarning: showsWarning && !isComplete,
    hideWarning: () => setWarning(false),

    change(values: Partial<SeriesPageRecord>) {
      if (!isNew) return setChanges((before) => ({ ...before, ...values }))
      written.change(values)
      if (!SeriesPublishForm.readProgressMark()) saveMark(step)
    },

    /** Of an old series. Those of a new one leave at once: see `draftPictures`. */
    changeImages: (section: SeriesSection, next: readonly UploadedImage[]) =>
      setChangedImages((before) => ({ ...before, [section]: next })),

    /** 下一步 or 保存. */
    next() {
      if (!isComplete) return setWarning(true)
      if (isNew) {
        saveMark(step)
        const following = seriesSteps[seriesSteps.indexOf(step) + 1]
        if (following) openStep(following, series_type)
        return
      }
      written.change(changes)
      for (const [section, list] of Object.entries(changedImages)) {
        written.changeImages(section as SeriesSection, list)
      }
      navigator.pop()
    },

    saveAndExit() {
      saveMark(step)
      eventBus.fire(new SeriesChangedEvent())
      navigator.popUntil(({ name }) => name === '/')
    },
  }
}

export type SeriesStepWork = ReturnType<typeof useSeriesStep>
