/*
 * Collects feedback in a form whose content is kept as a draft, and sends it in two steps: first
 * the text, then the screenshots under the id that the server has returned. The outer component
 * waits for the stored draft and mounts the form only with it. Each change of a field goes into
 * the draft, from which the form is rendered again. Whether text has been typed decides both if
 * leaving is guarded and if missing entries are named.
 */
import type { ReactNode } from 'react'
import { charactersOf } from '@/agreed/characters'
import { longest, most } from '@/agreed/limits'
import { navigator } from '@/core/navigator'
import { AddImageGridView } from '@/media/picker/AddImageGridView'
import { assetsOf } from '@/media/picker/recordsFromAssets'
import { useDraftImages } from '@/media/picker/useDraftImages'
import { useRestoredDraft } from '@/media/restoreDraft'
import { ImageFormUploader } from '@/media/upload/ImageFormUploader'
import { ApiClient, ApiResponse } from '@/net/ApiClient'
import { rememberAccount } from '@/net/rememberAccount'
import { useDraftForm, usePageDraft } from '@/storage/usePageDraft'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { AppTextField, TextInputKind } from '@/ui/controls/AppTextField'
import { StyledButton } from '@/ui/controls/StyledButton'
import { SmallSpinner } from '@/ui/dialogs/LoadingDialog'
import { sendStep } from '@/ui/dialogs/sendStep'
import { useAskedBack } from '@/ui/dialogs/useAskedBack'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { FeedbackDraft } from './FeedbackDraft'
import { FeedbackKind } from './FeedbackKind'
import styles from './FeedbackPage.module.css'

interface FeedbackPageProps {
  title: string
}

declare module '@/core/navigator' {
  interface RouteArguments {
    '/feedbackPage': FeedbackPageProps
  }
}

/**
 * The key of the draft. Restoring, page handling and form must use the same one, or typed feedback
 * would not be found again.
 */
const thing = 'feedback'

/** Sends feedback to the support, with screenshots. */
export function FeedbackPage({ title }: FeedbackPageProps) {
  const start = useRestoredDraft<FeedbackDraft>(thing, FeedbackDraft)
  usePageDraft(thing)
  // The form takes `start` as its initial content, so it must not be mounted before the draft is
  // there.
  return start ? <FeedbackForm title={title} start={start} /> : <SmallSpinner />
}

function FeedbackForm({ title, start }: FeedbackPageProps & { start: FeedbackDraft }) {
  // The defaults give the text fields a string from the start. `kind` stays undefined until one is
  // chosen.
  const [{ kind, text = '', mobile = '' }, change] = useDraftForm(thing, FeedbackDraft, start)
  const [images, setImages] = useDraftImages(start.photos, change)
  // Only the text counts: a chosen kind, a number or a picture alone does not make the feedback
  // begun.
  const isBegun = text !== ''
  // Entries that are filled in yield `false` and are filtered out. With neither kind nor contact,
  // the line below the button reads "请选择反馈类型、填写联系方式". Pictures are optional and not listed.
  const missing = [kind === undefined && '选择反馈类型', mobile === '' && '填写联系方式'].filter(Boolean)
  const canSubmit = isBegun && missing.length === 0

  const leave = useAskedBack(isBegun)

  /** Idempotent, so it can be repeated after a failure: the server recognises feedback that it has already. */
  const send = async () => {
    // The server counts kinds from 1: "BUG" has index 0 and is sent as "1". An unset kind would
    // give -1 + 1 = "0", but the button is not enabled without a kind.
    const feedback = {
      appeal_choose: String(FeedbackKind.indexOf(kind ?? '') + 1),
      appeal_text: text,
      appeal_mobile: mobile,
    }
    // Taken before the first request, so that a change of user during it is noticed before the
    // pictures are sent.
    const isSameAccount = rememberAccount()
    const answer = await ApiClient.post('/main/feedback/', feedback)
    // Without an accepted text there is no id to attach pictures to.
    if (!answer.ok) return answer
    if (!isSameAccount()) return ApiResponse.unanswered()
    // If there is no first upload answer, as with an empty list, the answer to the text stands in
    // and the feedback counts as sent.
    const [pictures = answer] = await ImageFormUploader.uploadAll(assetsOf(images), '/main/feedback_img/', 'image', {
      feedback_id: String(answer.data),
    })
    return pictures
  }
  const submit = () =>
    sendStep({
      send,
      text: '正在提交...',
      done: '感谢您的反馈',
      failed: '提交失败,请重试',
      // Pops directly instead of calling `leave`: the text is still there after sending, so
      // `isBegun` is still true.
      goOn: () => navigator.pop(),
    })

  // Tapping the selected kind again clears it. The counter uses `charactersOf`, since
  // `text.length` would count an emoji such as 😀 as two.
  return (
    <PageScaffold bar={<CommonAppBar title={title} onBack={leave} />} className={styles.page} scrolls>
      <div className={styles.kinds}>
        {FeedbackKind.map((name) => (
          <StyledButton
            key={name}
            width={77}
            height={28}
            size={12}
            selected={name === kind}
            onTap={() => change({ kind: name === kind ? undefined : name })}
          >
            {name}
          </StyledButton>
        ))}
      </div>
      <Field label="问题和意见" note={`${charactersOf(text).length}/${longest.statement}`}>
        <div className={styles.box}>
          <AppTextField
            kind={TextInputKind.multiline}
            hint="请填写您的的功能建议，感谢您的支持～（必填）"
            value={text}
            onChange={(next) => change({ text: next })}
            lines={100}
            height={145}
            maximumLength={longest.statement}
            showDivider={false}
          />
        </div>
      </Field>
      <Field label="图片（选填，提供问题截图）">
        <AddImageGridView images={images} maxCount={most.pictures} onChanged={setImages} />
      </Field>
      <Field label="联系方式">
        <div className={styles.box}>
          <AppTextField
            kind={TextInputKind.number}
            hint="留下您的手机号码，更快解决问题～"
            value={mobile}
            onChange={(next) => change({ mobile: next })}
            maximumLength={longest.feedbackContact}
            height={40}
            autoComplete="tel"
            showDivider={false}
          />
        </div>
      </Field>
      <StyledButton className={styles.submit} width={85} height={26} size={12} enabled={canSubmit} onTap={submit}>
        提交
      </StyledButton>
      {isBegun && missing.length > 0 && <p className={styles.missing}>请{missing.join('、')}</p>}
    </PageScaffold>
  )
}

/**
 * Heading and content of one part of the form. Without a note the span stays in the heading, but
 * empty.
 */
function Field({ label, note, children }: { label: string; note?: string; children: ReactNode }) {
  return (
    <section>
      <h2 className={styles.label}>
        {label}
        <span>{note}</span>
      </h2>
      {children}
    </section>
  )
}
