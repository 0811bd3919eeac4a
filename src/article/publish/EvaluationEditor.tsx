/*
 * Offers one form for several kinds of text about an order: `kind` selects the title, path,
 * request and event from `evaluationKinds` and decides which fields appear. What the user enters
 * lives in a stored draft, `form`, and goes there through `change`. Photos have two sources: with
 * `isLoaclImage` the user adds them, else the user marks some in the order's album. This also
 * decides how the form is published: added photos are handed over for upload together with the
 * request, while otherwise the request is posted directly.
 */
import { useRef } from 'react'
import { longest, most } from '@/agreed/limits'
import { RecordBloc } from '@/core/bloc/RecordBloc'
import { useOwned } from '@/core/bloc/useBloc'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AddImageGridView } from '@/media/picker/AddImageGridView'
import { useDraftImages } from '@/media/picker/useDraftImages'
import { handOver } from '@/media/upload/handOver'
import type { UploadedImage } from '@/models/UploadedImage'
import { ApiClient } from '@/net/ApiClient'
import { OrderApi } from '@/orders/OrderApi'
import { showToast } from '@/platform/showToast'
import { LongTextField } from '@/publish/LongTextField'
import { PublishExtras } from '@/publish/PublishExtras'
import { PublishOptions } from '@/publish/PublishOptions'
import { useDraftForm } from '@/storage/usePageDraft'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { colors } from '@/ui/colors'
import { AppTextField } from '@/ui/controls/AppTextField'
import { StyledButton } from '@/ui/controls/StyledButton'
import { sendStep } from '@/ui/dialogs/sendStep'
import { useAskedBack } from '@/ui/dialogs/useAskedBack'
import { SwitchRow } from '@/ui/rows/SwitchRow'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { PageStatusView } from '@/ui/visual/PageStatusView'
import { usePageView } from '@/ui/visual/usePageView'
import { AlbumPhotoChoice } from './AlbumPhotoChoice'
import styles from './EvaluationEditor.module.css'
import { EvaluationForm } from './EvaluationForm'
import { EvaluationRatings } from './EvaluationRatings'
import { type EvaluationKindName, type EvaluationSubject, evaluationKinds, missingIn } from './evaluationKinds'

interface EvaluationEditorProps extends EvaluationSubject {
  kind: EvaluationKindName
  start: EvaluationForm
  /** The name of its draft. */
  thing: string
  /** See `EvaluationPublishProps`. */
  imageList?: UploadedImage[]
  isLoaclImage?: boolean
}

/** The form for all kinds of texts about an order. */
export function EvaluationEditor(props: EvaluationEditorProps) {
  // `about` is what remains after the editor's own props: the data about the order, which
  // `request` needs and which the handed-over page gets as arguments. A new prop of the editor
  // must be taken out here, or it ends up in there, too.
  const { kind, start, thing, imageList = [], isLoaclImage = false, ...about } = props
  const { title, path, request, event: Changed } = evaluationKinds[kind]
  const [form, change] = useDraftForm(thing, EvaluationForm, start)
  const [images, setImages] = useDraftImages(start.photos, change)
  const { extras = new PublishExtras(), chosen = [] } = form
  // Shared by the scaffold, which scrolls this element, and the album, which needs it to load its
  // photos lazily.
  const body = useRef<HTMLElement>(null)

  const { orderId = '' } = about
  // An evaluation of kind 'ofPhotographer' shows no photos, and added photos do not come from the
  // album, so neither has to fetch it.
  const needsAlbum = kind !== 'ofPhotographer' && !isLoaclImage
  const bloc = useOwned(() => new RecordBloc(OrderApi.fetchRefinedPhotos))
  // The hook is called for all kinds, because React does not allow hooks under a condition.
  // Whether the album is wanted goes in as an option instead.
  const { view, reload } = usePageView({ bloc, loadKey: orderId, waitsForQuery: !needsAlbum })
  // Photos that the caller already knows are shown until the album is there. An album that arrives
  // empty still replaces them, because `??` passes over only null and undefined.
  const album = bloc.data ?? imageList

  const publish = () => {
    const missing = missingIn(kind, form)
    // `missingIn` gives the text to show, or something falsy if the form is complete. Nothing is
    // sent before this check has passed.
    if (missing) return showToast(missing)
    if (isLoaclImage) {
      const page = { name: RouteTable.evaluationPage, arguments: { ...about, customer: true, isLoaclImage } }
      // Carries the name of the draft, not its text, along with a route and the arguments to open
      // it.
      const written = { title: form.title, draft: thing, page }
      // The request is built now, so later changes of the form do not reach it. `publish` returns
      // without waiting for the upload.
      handOver({ taskType: 'evaluation', sourceItems: images, finishParams: request(form, about), form: written })
      return
    }
    return sendStep({
      // A function rather than a running request, so the post starts only when `sendStep` calls
      // it.
      send: () => ApiClient.post(path, request(form, about)),
      done: '发布成功',
      failed: '发布失败',
      event: new Changed(),
      goOn: () => navigator.popToMain(),
    })
  }

  // Only the title and the content count here, not stars or marked photos. The `?? ''` keeps an
  // unset field from being joined in as the word "undefined".
  const leave = useAskedBack(`${form.title ?? ''}${form.content ?? ''}`.trim() !== '')
  // Grey as long as something is missing. A tap then says what.
  const color = missingIn(kind, form) ? colors.faint : colors.main
  // No spinner while known photos are shown: the stars below would move when it disappears.
  const isKnown = view.phase === 'loading' && kind === 'ofCustomer' && album.length > 0
  // `isKnown` hides the status only while loading. With four known photos, a customer sees just
  // these at first; if the album then fails to load, the phase is no longer 'loading', and the
  // status with its retry appears below them.
  const photos = isLoaclImage ? (
    <AddImageGridView images={images} maxCount={most.pictures} onChanged={setImages} />
  ) : (
    <>
      <AlbumPhotoChoice photos={album} chosen={chosen} scroller={body} onChange={(next) => change({ chosen: next })} />
      {view.phase !== 'content' && !isKnown && <PageStatusView view={view} onRetry={reload} />}
    </>
  )
  // A function, because the button may appear twice with the same action: small in the bar, and
  // larger in the footer of the kinds with ratings.
  const button = (look: { width: number; height: number; size: number }) => (
    <StyledButton {...look} color={color} onTap={publish}>
      发布
    </StyledButton>
  )
  // The kinds differ in their sections. 'ofPhotographer' has only the text and the ratings, while
  // 'guestPiece' has a title, options and photos but no ratings. Ratings depend on the name of the
  // kind: one that starts with 'of' gets them. The switch for sharing is stored the other way
  // round: '1' forbids it, so an unset value shows as allowed, and switching it off stores '1'.
  return (
    <PageScaffold
      bar={<CommonAppBar title={title} onBack={leave} actions={button({ width: 62, height: 26, size: 12 })} />}
      className={styles.page}
      body={body}
      scrolls
    >
      {kind !== 'ofPhotographer' && (
        <div className={styles.box}>
          <AppTextField
            hint="填写标题会有更多赞哦～"
            value={form.title ?? ''}
            onChange={(text) => change({ title: text })}
            maximumLength={longest.title}
            showDivider={false}
          />
        </div>
      )}
      <div className={styles.box}>
        <LongTextField
          hint="写一下拍摄的故事及心情吧～"
          value={form.content ?? ''}
          onChange={(text) => change({ content: text })}
          height={148}
        />
      </div>
      {kind === 'ofCustomer' && (
        <SwitchRow
          className={styles.share}
          title="允许摄影师分享"
          value={form.allow_camerist_share !== '1'}
          onChange={(isAllowed) => change({ allow_camerist_share: isAllowed ? '0' : '1' })}
        />
      )}
      {/* Not filled in with the phone's location: the shoot was elsewhere. */}
      {(kind === 'ofCustomer' || kind === 'guestPiece') && (
        <PublishOptions
          extras={extras}
          onChange={(part) => change({ extras: PublishExtras.of({ ...extras, ...part }) })}
        />
      )}
      {kind !== 'ofPhotographer' && photos}
      {kind.startsWith('of') && (
        <>
          <EvaluationRatings
            stars={form.stars}
            isLong={kind === 'ofCustomer'}
            onChange={(stars) => change({ stars })}
          />
          <footer className={styles.footer}>
            {button({ width: 104, height: 40, size: 14 })}
            <p>双方评价后，对方才能看到以上内容</p>
          </footer>
        </>
      )}
    </PageScaffold>
  )
}
