/*
 * Takes a customer's appeal, with a text, optional pictures and a phone number, and sends it to
 * the platform. The page restores the draft of this order before it mounts the form, and the form
 * saves each change back to it. On submit the pictures go through `ProofSender` and then, with the
 * text and number, into the appeal request. Success returns the customer to the main page and
 * erases the draft.
 */
import { useState } from 'react'
import { longest, most } from '@/agreed/limits'
import { OrderStatus } from '@/agreed/OrderStatus'
import { navigator } from '@/core/navigator'
import { AddImageGridView } from '@/media/picker/AddImageGridView'
import { useDraftImages } from '@/media/picker/useDraftImages'
import { useRestoredDraft } from '@/media/restoreDraft'
import type { OrderDetail } from '@/models/OrderDetail'
import { deadlineText } from '@/orders/deadlineText'
import { OrderApi } from '@/orders/OrderApi'
import { useOrder } from '@/orders/useOrder'
import { DraftStore } from '@/storage/DraftStore'
import { useDraftForm } from '@/storage/usePageDraft'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { AppTextField, TextInputKind } from '@/ui/controls/AppTextField'
import { StyledButton } from '@/ui/controls/StyledButton'
import { SmallSpinner } from '@/ui/dialogs/LoadingDialog'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './OrderAppealPage.module.css'
import { ProofDraft } from './ProofDraft'
import { ProofSender } from './ProofSender'

interface OrderAppealPageProps {
  order: OrderDetail
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/orderAppealPage': OrderAppealPageProps
  }
}

/**
 * The order's id is part of the key, so appeals for different orders do not share a draft. The
 * page and the form must both use this function to reach the same one.
 */
const draftOf = ({ order_id = '' }: OrderDetail) => `appeal ${order_id}`

/** Lets a customer appeal to the platform after the photographer has refused a refund. */
export function OrderAppealPage({ order }: OrderAppealPageProps) {
  // There is no `start` while the draft is being read. The form waits for it, because it takes its
  // initial values from there.
  const start = useRestoredDraft<ProofDraft>(draftOf(order), ProofDraft)
  return start ? <AppealForm order={order} start={start} /> : <SmallSpinner />
}

function AppealForm({ order: given, start }: OrderAppealPageProps & { start: ProofDraft }) {
  // The appeal belongs to the status after a refusal, and a successful step leads from there to
  // `appealed`.
  const { order, takeStep } = useOrder(given, { statuses: [OrderStatus.refundRefused] })
  const { order_id = '', refund_reason } = order
  // May be empty, in which case the paragraph for it is left out.
  const next = deadlineText(order)
  // The draft key comes from `given`, as in the page above, so it stays the same even if the hook
  // returns another order object.
  const [{ text = '', mobile = '' }, change] = useDraftForm(draftOf(given), ProofDraft, start)
  // The pictures enter the draft through `change` too, and so are restored along with the text and
  // the number.
  const [images, setImages] = useDraftImages(start.photos, change)
  // Created once per mounted form, so repeated attempts share one sender.
  const [proofs] = useState(() => new ProofSender('/orders/appeal_img/', order_id))

  // The button is enabled only when there is some text, so no check is needed here. Pictures and
  // phone number may be empty.
  const submit = async () => {
    const appeal = { appeal_text: text, appeal_mobile: mobile }
    // The pictures go first: only the callback has the `imgs` that the appeal must contain.
    const send = () => proofs.send(images, (imgs) => OrderApi.appealRefund(order_id, { ...appeal, imgs }))
    const goOn = () => navigator.popToMain()
    // If the step fails, the draft stays, and the customer can try again without writing the
    // appeal anew.
    if (await takeStep({ send, next: OrderStatus.appealed, goOn })) DraftStore.write(draftOf(given), undefined)
  }

  return (
    <PageScaffold
      bar={<CommonAppBar title="申诉" />}
      scrolls
      bottom={
        <StyledButton className={styles.submit} width={268} height={44} size={16} enabled={text !== ''} onTap={submit}>
          发布
        </StyledButton>
      }
    >
      <section className={styles.order}>
        <p>订单编号：{order_id}</p>
        <p>退款原因：：{refund_reason}</p>
        {next && <p>{next}</p>}
      </section>
      <section className={styles.form}>
        <h2>申诉理由</h2>
        <AppTextField
          kind={TextInputKind.multiline}
          hint="请填写您的申诉理由～（必填）"
          value={text}
          onChange={(next) => change({ text: next })}
          lines={4}
          maximumLength={longest.statement}
        />
        <h2>图片（选填，提供截图）</h2>
        <AddImageGridView images={images} onChanged={setImages} maxCount={most.pictures} isPrivate />
        <h2>联系方式</h2>
        <AppTextField
          kind={TextInputKind.phone}
          hint="留下您的手机号码，更快解决问题～"
          value={mobile}
          onChange={(next) => change({ mobile: next })}
          maximumLength={longest.appealContact}
          autoComplete="tel"
        />
      </section>
    </PageScaffold>
  )
}
