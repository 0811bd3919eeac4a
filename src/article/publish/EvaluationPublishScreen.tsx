import { useRestoredDraft } from '@/media/restoreDraft'
import type { UploadedImage } from '@/models/UploadedImage'
import { PublishExtras } from '@/publish/PublishExtras'
import { usePageDraft } from '@/storage/usePageDraft'
import { SmallSpinner } from '@/ui/dialogs/LoadingDialog'
import { EvaluationEditor } from './EvaluationEditor'
import { EvaluationForm } from './EvaluationForm'
import type { EvaluationSubject } from './evaluationKinds'

interface EvaluationPublishProps extends EvaluationSubject {
  /** The writer is the order's customer. */
  customer: boolean
  /** Left out, it is an evaluation. */
  pageType?: 'story' | 'guestPiece'
  /** Photos to choose from, until the whole album is loaded. */
  imageList?: UploadedImage[]
  tag?: string
  /** The photos come from the phone. */
  isLoaclImage?: boolean
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/evaluationPage': EvaluationPublishProps
  }
}

/** Lets the customer or the photographer write about a shoot. `pageType` tells what becomes of the text. */
export function EvaluationPublishScreen({ customer, pageType, tag, ...about }: EvaluationPublishProps) {
  const kind = pageType ?? (customer ? 'ofCustomer' : 'ofPhotographer')
  const thing = `${kind} ${about.orderId}`
  const begun = useRestoredDraft<EvaluationForm>(thing, EvaluationForm)
  usePageDraft(thing)
  if (!begun) return <SmallSpinner />
  const { extras = new PublishExtras() } = begun
  const start = EvaluationForm.of({ ...begun, extras: extras.withTag(tag) })
  return <EvaluationEditor {...about} kind={kind} start={start} thing={thing} />
}
