import { useEffect, useRef, useState } from 'react'
import type { BehaviorSubject } from 'rxjs'
import type { SeriesSection } from '@/agreed/seriesParts'
import { sameContent } from '@/core/bloc/sameContent'
import { navigator } from '@/core/navigator'
import { useSubject } from '@/core/useSubject'
import { SeriesType } from '@/models/SeriesType'
import type { SeriesPageRecord } from '@/models/series/SeriesPageRecord'
import type { UploadedImage } from '@/models/UploadedImage'
import { draftPictures } from '@/publish/draftPictures'
import { openStep } from '@/publish/openSeriesEditor'
import { type SectionImages, SeriesPublishForm } from '@/publish/SeriesPublishForm'
import { pageIndexOf, progressOf, type SeriesStep, stepAfter } from '@/publish/seriesSteps'
import { useIsOnTop } from '@/ui/visual/AppPageRoute'

/** The arguments of each step. */
export interface SeriesStepProps {
  series_type: SeriesType
}

/** A subject's value, which changes only while the page is on top: else up to ten steps below it would redraw with each letter. */
function useSeen<Value>(subject: BehaviorSubject<Value>): Value {
  const isOnTop = useIsOnTop()
  const seen = useRef(subject.value)
  return useSubject(subject, (value) => {
    if (isOnTop) seen.current = value
    return seen.current
  })
}

/**
 * The form of one step, and what its buttons do. In a new series each change is stored at once, so the user can leave at any time. In
 * an existing one 保存 passes the changes to the menu, and Back asks before it discards them.
 */
export function useSeriesStep(step: SeriesStep, series_type: SeriesType) {
  const isNew = series_type === SeriesType.Publish
  const [written] = useState(() => SeriesPublishForm.of(series_type))
  const [pictures] = useState(() => (isNew ? draftPictures() : undefined))
  const [usual, setUsual] = useState<Partial<SeriesPageRecord>>({})
  const [changes, setChanges] = useState<Partial<SeriesPageRecord>>({})
  const [changedImages, setChangedImages] = useState<Partial<SectionImages>>({})
  const [hasTried, setTried] = useState(false)
  const [showsWarning, setWarning] = useState(false)
  useEffect(() => void pictures?.load(), [pictures])

  const given: SeriesPageRecord = { ...useSeen(written.form), ...usual }
  const givenImages: SectionImages = { ...useSeen(written.images) }
  const form: SeriesPageRecord = { ...given, ...changes }
  const images: SectionImages = { ...givenImages, ...changedImages }
  const isComplete = (!isNew && step.isSavable?.(form)) || step.isComplete(form, images)

  const saveMark = () =>
    written.saveProgressMark({
      progress: progressOf(step),
      route: step.route,
      page: pageIndexOf(step)?.pageIndex ?? 0,
    })
  /** After a change, the progress moves on to this step, but never back. */
  const moveMark = () => {
    const { progress = 0 } = SeriesPublishForm.readProgressMark() ?? {}
    if (progress < progressOf(step)) saveMark()
  }

  /** Whether the step is complete. If not, the page marks what is missing. */
  const check = () => {
    setTried(true)
    if (!isComplete) setWarning(true)
    return isComplete
  }

  const change = (values: Partial<SeriesPageRecord>) => {
    if (!isNew) return setChanges((before) => ({ ...before, ...values }))
    written.change(values)
    moveMark()
  }

  return {
    step,
    isNew,
    form,
    images,
    /** Only of a new series. */
    pictures,
    /** The user has tapped 下一步 or 保存: from then on, the page marks what is missing. */
    hasTried,
    /** Until the user closes the banner. */
    showsWarning,
    hideWarning: () => setWarning(false),

    change,
    /** Sets defaults that the page shows. They are saved, but are no changes: Back does not ask, and the progress stays. */
    fillIn: isNew ? (values: Partial<SeriesPageRecord>) => written.change(values) : setUsual,

    changeImages(section: SeriesSection, next: readonly UploadedImage[]) {
      if (!pictures) return setChangedImages((before) => ({ ...before, [section]: next }))
      pictures.change(section, next)
      moveMark()
    },

    /** Whether Back would discard changes. */
    isChanged: !sameContent(form, given) || !sameContent(images, givenImages),

    check,
    /** As customers will see it. */
    preview: () => written.preview,

    /** 下一步 or 保存. */
    next() {
      if (!check()) return
      if (isNew) {
        // A section with photos moves the mark only when it is changed.
        if (!step.section) saveMark()
        const following = stepAfter(step)
        if (following) openStep(following, series_type)
        return
      }
      written.change({ ...usual, ...changes })
      written.changeImages(changedImages)
      navigator.pop()
    },

    saveAndExit() {
      saveMark()
      navigator.popToMain()
    },
  }
}

export type SeriesStepWork = ReturnType<typeof useSeriesStep>
