/*
 * Collects what a customer must give to back up a cancellation: pictures if the reason asks for
 * proof, otherwise a text. The page first restores the draft for the order and then mounts the
 * form, which saves text and pictures to that same draft as they change. Confirming sends nothing
 * to the server; it closes the page and hands the proof to whoever opened it.
 */
import { longest, most } from '@/agreed/limits'
import { OrderStatus } from '@/agreed/OrderStatus'
import { navigator } from '@/core/navigator'
import { AddImageGridView } from '@/media/picker/AddImageGridView'
import { useDraftImages } from '@/media/picker/useDraftImages'
import { useRestoredDraft } from '@/media/restoreDraft'
import type { OrderDetail } from '@/models/OrderDetail'
import type { UploadedImage } from '@/models/UploadedImage'
import type { CancelReason } from '@/orders/showReasonSheet'
import { useOrder } from '@/orders/useOrder'
import { showToast } from '@/platform/showToast'
import { useDraftForm } from '@/storage/usePageDraft'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { AppTextField, TextInputKind } from '@/ui/controls/AppTextField'
import { StyledButton } from '@/ui/controls/StyledButton'
import { SmallSpinner } from '@/ui/dialogs/LoadingDialog'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './CancelOrderReasonPage.module.css'
import { cancelDraft, ProofDraft } from './ProofDraft'

/** Pictures, or the customer's own words. */
export type CancelProof = readonly UploadedImage[] | string

interface CancelOrderReasonPageProps {
  order: OrderDetail
  reason: CancelReason
}

/**
 * Adds the page's arguments and result to the navigator's own interfaces by declaration merging.
 * This exists for the type checker only and registers nothing at run time.
 */
declare module '@/core/navigator' {
  interface RouteArguments {
    '/cancelOrderReasonPage': CancelOrderReasonPageProps
  }
  interface RouteResults {
    '/cancelOrderReasonPage': CancelProof
  }
}

/** Asks a customer to prove or explain the reason for cancelling. Closes with the `CancelProof`. */
export function CancelOrderReasonPage({ order, reason }: CancelOrderReasonPageProps) {
  // The draft is stored per order, not per reason, which is why its reason code is compared before
  // it is used.
  const begun = useRestoredDraft<ProofDraft>(cancelDraft(order.order_id), ProofDraft)
  // Proof for one reason must not be sent with another one: begin with an empty form.
  const start = begun?.reason === reason.code ? begun : ProofDraft.of({ reason: reason.code })
  // The form takes its initial values from `start`, so it must not mount before the draft has been
  // read.
  return begun ? <ReasonForm order={order} reason={reason} start={start} /> : <SmallSpinner />
}

function ReasonForm({ order, reason, start }: CancelOrderReasonPageProps & { start: ProofDraft }) {
  useOrder(order, { statuses: [OrderStatus.toShoot] })
  // Nothing here clears the draft. It has to last until the request has been sent, and
  // `CancelPlanPage` then erases it under the same key.
  const [{ text = '' }, change] = useDraftForm(cancelDraft(order.order_id), ProofDraft, start)
  // Pictures are saved through the same `change` as the text, so one draft holds both.
  const [images, setImages] = useDraftImages(start.photos, change)
  const hint = reason.proof
  // `reason.proof` is both the switch and the instruction shown to the customer: with it only the
  // pictures count, without it only the text.
  const proof: CancelProof = hint ? images : text
  // `length` works for both kinds of proof: no pictures and an empty text are both 0, and the page
  // then stays open with a hint that fits the kind.
  const confirm = () => {
    if (proof.length > 0) navigator.pop<'/cancelOrderReasonPage'>(proof)
    else showToast(hint ? '请选择图片' : '请输入具体理由')
  }
  return (
    <PageScaffold
      bar={<CommonAppBar title={hint ? reason.text : '其它原因'} />}
      scrolls
      bottom={
        <StyledButton className={styles.confirm} width={268} height={44} size={16} onTap={confirm}>
          确认
        </StyledButton>
      }
    >
      {hint ? (
        <div className={styles.proof}>
          <p>{hint}</p>
          <AddImageGridView images={images} onChanged={setImages} maxCount={most.pictures} isPrivate />
        </div>
      ) : (
        <div className={styles.words}>
          <AppTextField
            kind={TextInputKind.multiline}
            hint="请填写具体原因…"
            value={text}
            onChange={(next) => change({ text: next })}
            lines={4}
            height={104}
            maximumLength={longest.cancelReason}
            showDivider={false}
          />
        </div>
      )}
    </PageScaffold>
  )
}
