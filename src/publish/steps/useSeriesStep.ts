import { useEffect, useRef, useState } from 'react'
import type { BehaviorSubject } from 'rxjs'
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
import type { SeriesSection } from '@/works/SeriesPageBloc'

/** The arguments of each step. */
export interface SeriesStepProps {
  series_type: SeriesType
}

/** Up to ten steps lie below the present one: they would all draw with each letter typed, and wait until they are seen. */
function useSeen<Value>(subject: BehaviorSubject<Value>): Value {
  const isOnTop = useIsOnTop()
  const seen = useRef(subject.value)
  return useSubject(subject, (value) => {
    if (isOnTop) seen.current = value
    return seen.current
  })
}

/**
 * What a step of the editor works with. In a new series each change is kept at once, so every way out is free. In an old one
 * 保存 hands the changes to the menu, and Back asks before it drops them.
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
  /** Whoever changes something here has come so far. */
  const moveMark = () => {
    const { progress = 0 } = SeriesPublishForm.readProgressMark() ?? {}
    if (progress < progressOf(step)) saveMark()
  }

  /** Whether the step may be left forwards. Else what is missing is marked. */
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
    /** 下一步 has been tapped: from then on what is missing is marked. */
    hasTried,
    /** Until somebody closes it. */
    showsWarning,
    hideWarning: () => setWarning(false),

    change,
    /** For answers that the page shows though nobody has given them. */
    fillIn: isNew ? change : setUsual,

    changeImages(section: SeriesSection, next: readonly UploadedImage[]) {
      if (!pictures) return setChangedImages((before) => ({ ...before, [section]: next }))
      pictures.change(section, next)
      moveMark()
    },

    /** Whether Back would drop what somebody has changed. */
    isChanged: !sameContent(form, given) || !sameContent(images, givenImages),

    check,
    /** As customers will see it. */
    preview: () => written.preview,

    /** 下一步 or 保存. */
    next() {
      if (!check()) return
      if (isNew) {
        saveMark()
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
