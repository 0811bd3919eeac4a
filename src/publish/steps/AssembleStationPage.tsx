/*
 * Edits where and how early customers meet for a shoot, plus a note on the way there. The map page
 * and the wheels each return a choice, which goes into the form through `change`; without a choice
 * the form stays as it is. When the step's work has `pictures`, a bar below offers preview and
 * publishing. It watches the upload queue and the loading of the pictures, and shows its buttons
 * only when neither is pending.
 */
import { type ReactNode, useEffect, useEffectEvent, useRef } from 'react'
import { longest } from '@/agreed/limits'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { useSubject } from '@/core/useSubject'
import { MeetingPlaceMap } from '@/map/MeetingPlaceMap'
import { readPlace } from '@/map/readPlace'
import { cityOfRegion } from '@/map/region/cityOfRegion'
import { UploadQueue } from '@/media/upload/UploadImageTaskManager'
import { closeKeyboard } from '@/platform/closeKeyboard'
import { showToast } from '@/platform/showToast'
import type { draftPictures } from '@/publish/draftPictures'
import { stepOf } from '@/publish/seriesSteps'
import { submitSeries } from '@/publish/submitSeries'
import { AppImages } from '@/ui/AppImages'
import { colors } from '@/ui/colors'
import { AppTextField } from '@/ui/controls/AppTextField'
import { StyledButton } from '@/ui/controls/StyledButton'
import { SmallSpinner } from '@/ui/dialogs/LoadingDialog'
import { openOnAnswer } from '@/ui/dialogs/openOnAnswer'
import { showWheels } from '@/ui/dialogs/showWheels'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './AssembleStationPage.module.css'
import { SeriesStepFrame } from './SeriesStepFrame'
import { type SeriesStepProps, type SeriesStepWork, useSeriesStep } from './useSeriesStep'

declare module '@/core/navigator' {
  interface RouteArguments {
    '/addAssembleStationPage': SeriesStepProps
  }
}

const earlyTimes = ['5分钟', '10分钟', '15分钟', '30分钟', '60分钟']

/** The meeting place of a shoot. For a new series this is the last step, with the buttons to preview and publish it. */
export function AssembleStationPage({ series_type }: SeriesStepProps) {
  const work = useSeriesStep(stepOf(RouteTable.addAssembleStationPage), series_type)
  const { form, change, pictures } = work
  const { place_name = '', place_address = '', place_lal, text = '' } = form
  const early = String(form.early || earlyTimes[0])
  const scroller = useRef<HTMLElement>(null)

  // The default that the page shows counts as chosen.
  const fillIn = useEffectEvent(() => form.early || work.fillIn({ early }))
  // Runs when the page opens. Without it, someone content with the 5分钟 on show would leave `early`
  // empty, and the step's `isComplete` would fail. `void` drops the result, as React takes what an
  // effect returns for its cleanup.
  useEffect(() => void fillIn(), [])

  const choosePlace = async () => {
    closeKeyboard()
    // Without a chosen place, the map opens at the phone's location.
    const position = place_name ? readPlace(place_lal) : undefined
    // `place_name` decides about the position, as a new form already has a default `place_lal`.
    // Spreading an undefined position adds no coordinates.
    const present = { name: place_name, address: place_address, city: cityOfRegion(form.limit), ...position }
    const place = await navigator.push(RouteTable.amapViewPage, present)
    if (!place?.name) return
    // The four keys change together, since `seriesChanges` treats them as one place. The picture
    // belonged to the former place, so it is emptied. Longitude comes first: 120.15 and 30.26
    // become '120.15,30.26'.
    change({
      place_name: place.name,
      place_address: place.address,
      place_lal: `${place.longitude},${place.latitude}`,
      place_img: '',
    })
  }
  const chooseEarly = async () => {
    const chosen = await showWheels({ title: '提前集合时间', wheels: [earlyTimes], start: [early], isShort: true })
    if (chosen?.[0]) change({ early: chosen[0] })
  }

  return (
    <SeriesStepFrame work={work} body={scroller} bottom={pictures && <PublishBar work={work} pictures={pictures} />}>
      <div className={styles.page}>
        <DebouncedTapArea className={styles.choose} onTap={choosePlace}>
          选择集合地点
          <img src={AppImages.rightArrow} alt="" />
        </DebouncedTapArea>
        <MeetingPlaceMap
          name={place_name}
          address={place_address}
          lal={place_lal}
          scroller={scroller}
          onTap={choosePlace}
          isLarge
        />
        <Question title="提前集合时间">
          <DebouncedTapArea className={styles.early} onTap={chooseEarly}>
            {early}
          </DebouncedTapArea>
        </Question>
        <Question title="交通提示">
          <div className={styles.note}>
            <AppTextField
              value={text}
              onChange={(note) => change({ text: note })}
              hint="填写其它须知"
              color={colors.text}
              lines={7}
              height={120}
              maximumLength={longest.seriesNote}
              showDivider={false}
              isPlain
            />
          </div>
        </Question>
      </div>
    </SeriesStepFrame>
  )
}

/**
 * Stays outside the page component: defined inside, it would be a new component type at each
 * render, and React would remount the text field, which loses focus while typing.
 */
const Question = ({ title, children }: { title: string; children: ReactNode }) => (
  <section>
    <h2 className={styles.title}>{title}</h2>
    {children}
  </section>
)

interface PublishBarProps {
  work: SeriesStepWork
  pictures: ReturnType<typeof draftPictures>
}

/** Preview and publish. Both wait until all photos are uploaded: customers only see what the server has. */
function PublishBar({ work, pictures }: PublishBarProps) {
  const isSending = useSubject(UploadQueue.notifier, () => UploadQueue.tasks.length > 0)
  // Only undefined means still loading. After false the buttons can show, and a tap loads again.
  const isLoading = useSubject(pictures.isKnown, (isKnown) => isKnown === undefined)
  // After a network fault, the queue retries a photo by itself while others are being sent. So only refusals count, or faults of all.
  const hasFailed = useSubject(UploadQueue.notifier, () => {
    // One refusal is enough. With three tasks and a fault on one, the spinner stays; with a fault
    // on all three, the message replaces it.
    const { tasks } = UploadQueue
    return tasks.some(({ isRefused }) => isRefused) || tasks.every(({ fault }) => fault)
  })
  // Stands below the hooks, as React needs the same ones at every render.
  if (isSending || isLoading) {
    return (
      <div className={styles.waiting}>
        {hasFailed ? (
          '照片未能上传，请重试或取消'
        ) : (
          <>
            <SmallSpinner atOnce />
            加载中
          </>
        )}
      </div>
    )
  }
  // Wraps the action of a button: the step must pass `check`, then the pictures load, and only
  // then may `next` run.
  const withPhotos = (name: string, next: () => unknown) => async () => {
    if (!work.check()) return
    await openOnAnswer(
      name,
      () => pictures.load(),
      (areKnown) => {
        // The queue is read afresh here, as `isSending` still holds the value from the render
        // before the tap. If tasks have appeared, this tap ends without `next`, and the user taps
        // again after the wait.
        if (!areKnown) showToast('网络异常，请稍后再试')
        // Photos that were picked before the series had its id leave only now: the bar waits for them.
        else if (UploadQueue.tasks.length === 0) next()
      },
    )
  }
  // `work.preview()` is called after the pictures have loaded, not when the bar renders.
  const preview = () =>
    navigator.push(RouteTable.seriesDetailPage, { goodDetailType: 'Publish', draft: work.preview() })
  return (
    <>
      <StyledButton width={90} height={32} size={13} onTap={withPhotos('preview', preview)}>
        预览
      </StyledButton>
      <StyledButton width={90} height={32} size={13} onTap={withPhotos('publish', submitSeries)}>
        立刻发布
      </StyledButton>
    </>
  )
}
