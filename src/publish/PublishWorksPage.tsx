/*
 * Collects photos, a title, a text, a bound series and extras, and hands them to the upload as a
 * work. The outer component waits for the stored draft and combines it with the photos and the tag
 * of the route. The inner one holds the form and passes each change to the draft. Publishing
 * checks the form, gets an id from the server and then sends the form as it is at that moment, not
 * as it was at the tap.
 */
import { longest, most } from '@/agreed/limits'
import { DateUtil, formatChineseDate } from '@/core/DateUtil'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { useLatest } from '@/core/useLatest'
import { AddImageGridView } from '@/media/picker/AddImageGridView'
import { useDraftImages } from '@/media/picker/useDraftImages'
import { useRestoredDraft } from '@/media/restoreDraft'
import { handOver } from '@/media/upload/handOver'
import { ApiClient } from '@/net/ApiClient'
import { closeKeyboard } from '@/platform/closeKeyboard'
import type { AlbumAsset } from '@/platform/media/photoLibrary'
import { showToast } from '@/platform/showToast'
import { workDraft } from '@/storage/DraftStore'
import { useDraftForm, usePageDraft } from '@/storage/usePageDraft'
import { AppImages } from '@/ui/AppImages'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { AppTextField } from '@/ui/controls/AppTextField'
import { StyledButton } from '@/ui/controls/StyledButton'
import { SmallSpinner } from '@/ui/dialogs/LoadingDialog'
import { openOnAnswer } from '@/ui/dialogs/openOnAnswer'
import { useAskedBack } from '@/ui/dialogs/useAskedBack'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { LongTextField } from './LongTextField'
import { PublishExtras, useCurrentPlace } from './PublishExtras'
import { PublishOptionRow, PublishOptions } from './PublishOptions'
import styles from './PublishWorksPage.module.css'
import { WorkDraft } from './WorkDraft'

interface PublishWorksPageProps {
  /** Photos that were picked before the page opens. Without them, it shows those of the draft. */
  assets?: AlbumAsset[]
  /** The tag of the circle from which the page was opened. */
  tag?: string
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/publishSamplePhotoPage': PublishWorksPageProps
  }
}

/** Publishes photos as a work. */
export function PublishWorksPage({ assets, tag }: PublishWorksPageProps) {
  const begun = useRestoredDraft<WorkDraft>(workDraft, WorkDraft)
  usePageDraft(workDraft)
  // The form is a component of its own because its hooks need the restored draft to start with,
  // and hooks cannot follow an early return.
  if (!begun) return <SmallSpinner />
  const { photos, extras = new PublishExtras() } = begun
  // Picked photos replace those of the draft, while the tag joins its tags: `胶片` in the draft and
  // `日系` from the route give both, and a tag that is already there is not repeated.
  return <WorkForm draft={WorkDraft.of({ ...begun, photos: assets ?? photos, extras: extras.withTag(tag) })} />
}

function WorkForm({ draft }: { draft: WorkDraft }) {
  const [work, change, latest] = useDraftForm(workDraft, WorkDraft, draft)
  const [images, setImages] = useDraftImages(draft.photos, change)
  const { title = '', text = '', relate_title = '', relate_id = '', extras = new PublishExtras() } = work

  // `change` gets `extras` as a whole, so the part is merged first. Passing only new tags would
  // lose the place and the friends.
  const changeExtras = (part: Partial<PublishExtras>) => change({ extras: PublishExtras.of({ ...extras, ...part }) })
  // Reads `latest` when the location arrives, not when the page was rendered. An empty name also
  // counts as chosen: the author has removed the place.
  useCurrentPlace(() => latest.current.extras?.place_name !== undefined, changeExtras)

  const chooseSeries = async () => {
    closeKeyboard()
    const series = await navigator.push(RouteTable.bindSeriesPage)
    // Leaving the chooser without a series keeps the earlier binding.
    if (series) change({ relate_title: series.title, relate_id: series.spu_id })
  }
  // Only title and text count. With nothing but photos, tags or a bound series, Back does not ask.
  const leave = useAskedBack(`${title}${text}`.trim() !== '')
  // The message for the first gap, or false if the form is complete. With a title but neither text
  // nor series, it asks for the text.
  const missing =
    (!title && '请输入标题') ||
    (!text && '请输入内文') ||
    (!relate_title && '请绑定摄影服务') ||
    (images.length === 0 && '请上传作品图片')

  /** Sends the latest form: on a slow network the user may still change it until the server has given an id. */
  const send = useLatest((works_id: string) => {
    // Checked a second time, since the user may have emptied a field while the id was on its way.
    if (missing) return showToast(missing)
    const make_tm = formatChineseDate(DateUtil.now())
    // `place` keeps the other two keys, `place_name` and `place_lal`: both are filled, or they are
    // an empty string and null.
    const { tags, at_friend, ...place } = extras.request
    const entry = { make_tm, ...place, tags, title, text, at_friend, relate_title, relate_id, works_id }
    // Opened without `assets`, the page shows the photos of the draft.
    const page = { name: RouteTable.publishSamplePhotoPage, arguments: {} }
    const form = { title, draft: workDraft, page }
    return handOver({ taskType: 'uploadOpus', sourceItems: images, finishParams: entry, form })
  })
  const publish = () => {
    if (missing) return showToast(missing)
    // The id is requested only for a complete form, and nothing is sent unless the answer is `ok`.
    // If the user goes back before it arrives, the work is not handed over.
    openOnAnswer(
      'publish work',
      () => ApiClient.get('/works/get_worksid/', {}, { toast: true }),
      ({ ok, data }) => ok && send(String(data)),
    )
  }

  return (
    <PageScaffold
      bar={
        <CommonAppBar
          title="发布作品"
          onBack={leave}
          actions={
            <StyledButton width={62} height={26} size={12} onTap={publish}>
              发布
            </StyledButton>
          }
        />
      }
      className={styles.page}
      scrolls
    >
      <AddImageGridView images={images} maxCount={most.pictures} onChanged={setImages} />
      <div className={styles.title}>
        <AppTextField
          hint="添加标题"
          value={title}
          onChange={(next) => change({ title: next })}
          maximumLength={longest.title}
          size={17}
          height={53}
          align="center"
          showDivider={false}
          isPlain
        />
      </div>
      <div className={styles.text}>
        <LongTextField hint="添加内文" value={text} onChange={(next) => change({ text: next })} />
      </div>
      <PublishOptions extras={extras} onChange={changeExtras}>
        <PublishOptionRow
          icon={<img src={AppImages.bindSeries} alt="" />}
          title="绑定摄影服务"
          value={relate_title}
          onTap={chooseSeries}
        />
      </PublishOptions>
    </PageScaffold>
  )
}
