import { longest, mostInSection } from '@/agreed/limits'
import { RouteTable } from '@/core/RouteTable'
import { useSubject } from '@/core/useSubject'
import { AddImageGridView } from '@/media/picker/AddImageGridView'
import type { draftPictures } from '@/publish/draftPictures'
import { stepOf } from '@/publish/seriesSteps'
import { colors } from '@/ui/colors'
import { AppTextField } from '@/ui/controls/AppTextField'
import { PillButton } from '@/ui/controls/PillButton'
import { SmallSpinner } from '@/ui/dialogs/LoadingDialog'
import { useNetworkReturn } from '@/ui/visual/useNetworkReturn'
import type { SeriesSection } from '@/works/SeriesPageBloc'
import styles from './PublishSeriesSectionPage.module.css'
import { SeriesStepFrame } from './SeriesStepFrame'
import { type SeriesStepProps, type SeriesStepWork, useSeriesStep } from './useSeriesStep'

interface PublishSeriesSectionPageProps extends SeriesStepProps {
  /** 0 to 4. */
  pageIndex?: number
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/publishDetailPage': PublishSeriesSectionPageProps
    '/setCoverPage': SeriesStepProps
  }
}

/** Where the text of a section stands in the form, and what it is to tell. */
const texts: Partial<Record<SeriesSection, { key: string; hint: string }>> = {
  desc: { key: 'desc', hint: '从拍摄手法、构图风格、后期色调来描述一下与众不同之处吧~' },
  stylistic: { key: 'stylistic', hint: '从化妆、服装、道具上来描述一下这组摄影服务的特点吧~' },
  view: { key: 'viewfinder', hint: '几句话介绍一下预选的取景地吧～' },
  intro: { key: 'introduce', hint: '几句话介绍一下自己，可以让预约者更快了解你哟～' },
}

/** What makes a series special, in words and photos; the last section holds its covers. */
export function PublishSeriesSectionPage({ series_type, pageIndex = 0 }: PublishSeriesSectionPageProps) {
  const step = stepOf(RouteTable.publishDetailPage, pageIndex)
  const work = useSeriesStep(step, series_type)
  const { section = 'desc' } = step
  const text = texts[section]
  return (
    <SeriesStepFrame work={work} warning={text ? undefined : '请选择最少1张,最多5张图片'}>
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
        {work.pictures ? (
          <DraftSectionPhotos pictures={work.pictures} work={work} section={section} />
        ) : (
          <SectionPhotos work={work} section={section} />
        )}
      </div>
    </SeriesStepFrame>
  )
}

export const SetSeriesCoverPage = (props: SeriesStepProps) => <PublishSeriesSectionPage {...props} pageIndex={4} />

interface SectionPhotosProps {
  work: SeriesStepWork
  section: SeriesSection
}

function SectionPhotos({ work, section }: SectionPhotosProps) {
  const images = work.images[section]
  const isCover = section === 'cover'
  return (
    <>
      <AddImageGridView
        images={images}
        onChanged={(next) => work.changeImages(section, next)}
        maxCount={mostInSection[section]}
        appends
      />
      {images.length === 0 && <p className={styles.hint}>{isCover ? '请上传2:3竖版' : '请上传3:2横版'}</p>}
    </>
  )
}

/** Photos of a new series lie on the server: how many may be added is known when it has answered. */
function DraftSectionPhotos({
  pictures,
  ...props
}: SectionPhotosProps & { pictures: ReturnType<typeof draftPictures> }) {
  const isKnown = useSubject(pictures.isKnown, (known) => known)
  useNetworkReturn(isKnown === false, () => pictures.load())
  if (isKnown) return <SectionPhotos {...props} />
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
