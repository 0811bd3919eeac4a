import { useState } from 'react'
import { longest, most } from '@/agreed/limits'
import { OrderStatus } from '@/agreed/OrderStatus'
import { navigator } from '@/core/navigator'
import { AddImageGridView } from '@/media/picker/AddImageGridView'
import type { OrderDetail } from '@/models/OrderDetail'
import type { UploadedImage } from '@/models/UploadedImage'
import { deadlineText } from '@/orders/deadlineText'
import { OrderApi } from '@/orders/OrderApi'
import { useOrder } from '@/orders/useOrder'
import { DraftStore } from '@/storage/DraftStore'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { AppTextField, TextInputKind } from '@/ui/controls/AppTextField'
import { StyledButton } from '@/ui/controls/StyledButton'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import styles from './OrderAppealPage.module.css'
import { ProofSender } from './ProofSender'

interface OrderAppealPageProps {
  order: OrderDetail
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/orderAppealPage': OrderAppealPageProps
  }
}

/** Lets a customer whose refund was refused turn to the platform. */
export function OrderAppealPage({ order: given }: OrderAppealPageProps) {
  const { order, takeStep } = useOrder(given, { statuses: [OrderStatus.refundRefused] })
  const { order_id = '', refund_reason } = order
  const draft = `appeal ${order_id}`
  const [form, setForm] = useState(() => {
    const { text = '', mobile = '' } = DraftStore.read(draft) ?? {}
    return { text: String(text), mobile: String(mobile) }
  })
  const [images, setImages] = useState<UploadedImage[]>([])
  const [proofs] = useState(() => new ProofSender('/orders/appeal_img/', order_id))

  const change = (next: Partial<typeof form>) => {
    const changed = { ...form, ...next }
    setForm(changed)
    DraftStore.write(draft, changed)
  }
  const submit = async () => {
    const send = () => proofs.send(images, () => OrderApi.appealRefund(order_id, form.text, form.mobile))
    const done = '申诉已提交'
    if (await takeStep({ send, done, goOn: () => navigator.popToMain() })) DraftStore.write(draft, undefined)
  }

  return (
    <PageScaffold
      bar={<CommonAppBar title="申诉" />}
      scrolls
      bottom={
        <StyledButton
          className={styles.submit}
          width={268}
          height={44}
          size={16}
          enabled={form.text !== ''}
          onTap={submit}
        >
          提交
        </StyledButton>
      }
    >
      <section className={styles.order}>
        <p>订单编号：{order_id}</p>
        <p>退款原因：{refund_reason}</p>
        <p>{deadlineText(order)}</p>
      </section>
      <section className={styles.form}>
        <h2>申诉理由</h2>
        <AppTextField
          kind={TextInputKind.multiline}
          hint="请填写您的申诉理由～（必填）"
          value={form.text}
          onChange={(text) => change({ text })}
          lines={4}
          maximumLength={longest.statement}
        />
        <h2>图片（选填，提供截图）</h2>
        <AddImageGridView images={images} onChanged={setImages} maxCount={most.pictures} />
        <h2>联系方式</h2>
        <AppTextField
          kind={TextInputKind.phone}
          hint="留下您的手机号码，更快解决问题～"
          value={form.mobile}
          onChange={(mobile) => change({ mobile })}
          maximumLength={longest.appealContact}
          autoComplete="tel"
        />
      </section>
    </PageScaffold>
  )
}
