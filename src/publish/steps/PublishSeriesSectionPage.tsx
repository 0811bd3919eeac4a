/*
 * Edits one section of a series, its text and photos, and offers the covers on a separate page as
 * well. The step found for the page decides the section, and the section decides the text field,
 * the photo list and the photo limit. Text goes back through work.change and photos through
 * work.changeImages. SectionPhotos serves both pages and, if the work has server pictures to wait
 * for, holds the grid back until they are known.
 */
import type { ReactNode } from 'react'
import { longest, mostInSection } from '@/agreed/limits'
import type { SeriesSection } from '@/agreed/seriesParts'
import { RouteTable } from '@/core/RouteTable'
import { useSubject } from '@/core/useSubject'
import { AddImageGridView } from '@/media/picker/AddImageGridView'
import { SeriesType } from '@/models/SeriesType'
import type { draftPictures } from '@/publish/draftPictures'
import { coverStep, stepOf } from '@/publish/seriesSteps'
import { type AppColor, colors } from '@/ui/colors'
import { AppTextField } from '@/ui/controls/AppTextField'
import { PillButton } from '@/ui/controls/PillButton'
import { SmallSpinner } from '@/ui/dialogs/LoadingDialog'
import { Text } from '@/ui/Text'
import { useNetworkReturn } from '@/ui/visual/useNetworkReturn'
import styles from './PublishSeriesSectionPage.module.css'
import { SeriesStepFrame } from './SeriesStepFrame'
import { type SeriesStepProps, type SeriesStepWork, useSeriesStep } from './useSeriesStep'

interface PublishSeriesSectionPageProps extends SeriesStepProps {
  /** Which section, from 0 to 4. */
  pageIndex?: number
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/publishDetailPage': PublishSeriesSectionPageProps
    '/setCoverPage': SeriesStepProps
  }
}

/** The form's key for the text of each section, and the hint in its field. */
const texts: Partial<Record<SeriesSection, { key: string; hint: string }>> = {
  desc: { key: 'desc', hint: '从拍摄手法、构图风格、后期色调来描述一下与众不同之处吧~' },
  stylistic: { key: 'stylistic', hint: '化妆、服装、道具上来描述一下这组摄影服务的特点吧~' },
  view: { key: 'viewfinder', hint: '几句话介绍一下预选的取景地吧～' },
  intro: { key: 'introduce', hint: '几句话介绍一下自己，可以让预约者更快了解你哟～' },
}

/** One section of a series: its text and photos. The last section has covers only. */
export function PublishSeriesSectionPage({ series_type, pageIndex = 0 }: PublishSeriesSectionPageProps) {
  // All sections share one route, so the index is needed to tell their steps apart. Without an
  // index the first section opens.
  const step = stepOf(RouteTable.publishDetailPage, pageIndex)
  const work = useSeriesStep(step, series_type)
  const { section = 'desc' } = step
  // The form's key can differ from the section's name: 'view' is stored as 'viewfinder' and
  // 'intro' as 'introduce'. The covers have no entry, so their page shows no text field.
  const text = texts[section]
  return (
    <SeriesStepFrame work={work}>
      <div className={styles.section}>
        {text && (
          <div className={styles.text}>
            <AppTextField
              value={String(work.form[text.key] ?? '')}
              onChange={(words) => work.change({ [text.key]: words })}
              hint={text.hint}
              color={colors.text}
              lines={8}
              height={120}
              maximumLength={longest.seriesSection}
              showDivider={false}
              isPlain
            />
          </div>
        )}
        <SectionPhotos work={work} section={section} hintColor={colors.orange} />
      </div>
    </SeriesStepFrame>
  )
}

/** The covers on a page of their own, for drafts that were left there. For an existing series they are read-only. */
export function SetSeriesCoverPage({ series_type }: SeriesStepProps) {
  const work = useSeriesStep(coverStep, series_type)
  return (
    <SeriesStepFrame work={work} warning={<Text color={colors.secondary}>请选择最少1张,最多5张图片</Text>}>
      <div className={styles.section}>
        <SectionPhotos work={work} section="cover" hintColor={colors.faint} isStill={series_type === SeriesType.Edit} />
      </div>
    </SeriesStepFrame>
  )
}

/**
 * `isStill` makes the photos read-only; left out, they can be changed.
 */
interface SectionPhotosProps {
  work: SeriesStepWork
  section: SeriesSection
  hintColor: AppColor
  isStill?: boolean
}

function SectionPhotos({ work, section, hintColor, isStill }: SectionPhotosProps) {
  const images = work.images[section]
  // Only the elements are created here. The grid is not mounted until it is returned, either
  // directly or by WhenKnown.
  const grid = (
    <>
      <AddImageGridView
        images={images}
        onChanged={isStill ? undefined : (next) => work.changeImages(section, next)}
        maxCount={mostInSection[section]}
        appends
      />
      {images.length === 0 && (
        <Text size={12} color={hintColor} className={styles.hint}>
          {section === 'cover' ? '请上传2:3竖版' : '请上传3:2横版'}
        </Text>
      )}
    </>
  )
  // Work without `pictures` has nothing to wait for, so its grid appears at once.
  return work.pictures ? <WhenKnown pictures={work.pictures}>{grid}</WhenKnown> : grid
}

/** Shows `children` once the server's photos of a new series are loaded: before that, it is unknown how many more may be added. */
function WhenKnown({ pictures, children }: { pictures: ReturnType<typeof draftPictures>; children: ReactNode }) {
  // Three states: undefined while the answer is open, true once the photos are known, false after
  // a failure. Testing only for falsy would mix up loading and failure.
  const isKnown = useSubject(pictures.isKnown, (known) => known)
  // Retries by itself when the network returns, but only after a failure. While loading is under
  // way the condition is false, so no second load is started from here. The button below does the
  // same by hand.
  useNetworkReturn(isKnown === false, () => pictures.load())
  if (isKnown) return children
  return (
    <div className={styles.missing}>
      {isKnown === undefined ? (
        <SmallSpinner />
      ) : (
        <>
          照片加载失败
          <PillButton onTap={() => pictures.load()}>重新加载</PillButton>
        </>
      )}
    </div>
  )
}
