/*
 * Collects the particulars, identity card and works of an applicant and hands them to the upload
 * queue. The outer component first restores the draft, and only then mounts the inner form, whose
 * state starts from it. Edits go through `useCertificationForm`, and the form reports upwards
 * whether leaving would lose anything. Submitting checks the email, waits for the photos that are
 * still being checked, and reads the form again before the hand-over.
 */
import { type ReactNode, useEffect, useState } from 'react'
import { appliedWorks, longest } from '@/agreed/limits'
import { isValidEmail } from '@/agreed/validation'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AddImageGridView } from '@/media/picker/AddImageGridView'
import { PickerThumbnail } from '@/media/picker/PickerThumbnail'
import { handOver } from '@/media/upload/handOver'
import { useIsSending } from '@/media/upload/useUpload'
import { ProtocolType } from '@/models/ProtocolType'
import type { AlbumAsset } from '@/platform/media/photoLibrary'
import { showToast } from '@/platform/showToast'
import { applicationDraft } from '@/storage/DraftStore'
import { AppImages } from '@/ui/AppImages'
import { AppTextField } from '@/ui/controls/AppTextField'
import { StyledButton } from '@/ui/controls/StyledButton'
import { SmallSpinner } from '@/ui/dialogs/LoadingDialog'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { CertificationDraft } from './CertificationDraft'
import styles from './CertificationFormPage.module.css'
import { chooseBirthday } from './chooseBirthday'
import { chooseAddress, chooseGender, genderName } from './chooseParticulars'
import { photosAreTaken } from './takePhotos'
import { useCertificationForm } from './useCertificationForm'

interface CertificationFormPageProps {
  /**
   * Birthday and gender as the server knows them. They only fill gaps, since the values of a
   * stored draft override them.
   */
  birth?: string
  gender?: string
  /** Called with whether the user would lose anything by leaving the page. */
  onWritten: (isWritten: boolean) => void
}

/** The application to become a photographer. Its draft survives a reload, but is deleted when the user leaves the page. */
export function CertificationFormPage({ birth, gender, onWritten }: CertificationFormPageProps) {
  // Undefined until the draft has been restored, which shows the spinner.
  const [draft, setDraft] = useState<CertificationDraft>()
  useEffect(() => {
    CertificationDraft.restore({ birth, gender }).then(setDraft)
  }, [birth, gender])
  return draft ? <CertificationForm draft={draft} onWritten={onWritten} /> : <SmallSpinner />
}

interface CertificationFormProps extends Pick<CertificationFormPageProps, 'onWritten'> {
  draft: CertificationDraft
}

/**
 * A component of its own, so that its hooks first run when the draft is there.
 */
function CertificationForm({ draft, onWritten }: CertificationFormProps) {
  const { form, works, read, change, changeWorks, pickSide, choose } = useCertificationForm(draft)
  const isSending = useIsSending('uploadIDCard', undefined)
  // Once the upload is sending, the photos and particulars are in the queue, so leaving the page
  // loses nothing and must not raise a question.
  const isWritten = form.isWritten && !isSending
  useEffect(() => onWritten(isWritten), [isWritten, onWritten])
  // Not part of the draft: after a reload the box is ticked again, whatever the user had chosen.
  const [isAgreed, setAgreed] = useState(true)
  // Fields that are missing in the draft become empty strings, because the inputs need a string
  // and the check below compares with ''.
  const { real_name = '', birth = '', gender = '', address = '', email = '', homepage = '', front, back } = form
  // The homepage is optional and therefore not in this list. Text that is merely present passes
  // here; the form of the email is checked on submitting.
  const isFilledIn = [real_name, birth, gender, address, email].every((text) => text !== '')
  // The chain may end in a photo or undefined instead of a boolean, hence the `Boolean(isReady)`
  // at the button.
  const isReady = isFilledIn && front && back && works.length >= appliedWorks.fewest && isAgreed
  const submit = async () => {
    // Phone keyboards add a space after a suggested word.
    const typedEmail = email.trimEnd()
    // Checked before the wait for the photos, so that a mistyped address is reported at once.
    if (!isValidEmail(typedEmail)) return showToast('请输入正确的邮箱')
    // A falsy answer ends the submission here without a message of its own.
    if (!(await photosAreTaken())) return
    // The wait may have changed the works, while `works` in this closure is still the list from
    // the render in which the button was tapped. That is why the photos are read anew and the
    // minimum is tested a second time.
    const { works: checked = [], photos } = read()
    // The user has been told that some cannot be shown.
    if (checked.length < appliedWorks.fewest) return
    // `photos` comes from the getter of `CertificationDraft`, which puts the two sides of the card
    // first. With three works, for example, five items are sent, and the works begin at the third.
    // The draft key goes along in `form`, so the queue knows which draft belongs to this upload.
    handOver({
      taskType: 'uploadIDCard',
      // The server tells them apart only by their order: front, back, works.
      sourceItems: photos,
      finishParams: { real_name, address, email: typedEmail, birth, gender, status: '1', homepage },
      form: { title: '入驻资料', draft: applicationDraft },
    })
  }

  return (
    <div className={styles.form}>
      <Field label="姓名">
        <Input value={real_name} onChange={(text) => change({ real_name: text })} />
      </Field>
      <Choice label="生日" value={birth} onTap={() => choose('birth', chooseBirthday)} />
      <Choice label="性别" value={genderName(gender)} onTap={() => choose('gender', chooseGender)} />
      <Choice label="常住地址" value={address} onTap={() => choose('address', chooseAddress)} />
      <Field label="电子邮箱">
        <Input value={email} onChange={(text) => change({ email: text })} />
      </Field>
      <Field label="个人主页（选填）">
        <Input
          value={homepage}
          hint="微博 / Lofter / POCO / 图虫 / 小红书 / 其他"
          onChange={(text) => change({ homepage: text })}
        />
      </Field>

      <h2 className={styles.heading}>上传身份信息</h2>
      <div className={styles.card}>
        <CardSide label="身份证正面" photo={front} onTap={() => pickSide('front')} />
        <CardSide label="身份证背面" photo={back} onTap={() => pickSide('back')} />
      </div>

      <h2 className={styles.heading}>
        {`上传作品（最少${appliedWorks.fewest}张，最多${appliedWorks.most}张，为加速审核，请认真选择代表作）`}
      </h2>
      <AddImageGridView images={works} onChanged={changeWorks} maxCount={appliedWorks.most} columns={5} spacing={5} />

      <StyledButton
        className={styles.submit}
        width={114}
        height={40}
        size={14}
        enabled={Boolean(isReady)}
        onTap={submit}
      >
        提交审核
      </StyledButton>
      <p className={styles.agreement}>
        <button
          type="button"
          data-small
          aria-pressed={isAgreed}
          aria-label="同意协议"
          onClick={() => setAgreed(!isAgreed)}
        >
          <img src={isAgreed ? AppImages.protocolAgree : AppImages.protocolClose} alt="" />
        </button>
        已认真阅读并同意
        <DebouncedTapArea
          data-small
          className={styles.link}
          onTap={() => navigator.push(RouteTable.protocolPage, { protocolType: ProtocolType.Camerist })}
        >
          《摄影师商户入驻服务协议》
        </DebouncedTapArea>
      </p>
    </div>
  )
}

/**
 * The label encloses its control, so a tap on the text focuses the input and screen readers
 * announce the two together.
 */
const Field = ({ label, children }: { label: string; children: ReactNode }) => (
  // biome-ignore lint/a11y/noLabelWithoutControl: the control is among the children
  <label className={styles.field}>
    <span>{label}</span>
    {children}
  </label>
)

interface InputProps {
  value: string
  hint?: string
  onChange: (text: string) => void
}

/**
 * All typed fields of the form share this one length limit.
 */
const Input = (props: InputProps) => (
  <AppTextField {...props} height={35} size={15} maximumLength={longest.application} />
)

/**
 * Looks like a `Field`, but the whole row is a button, since the value is picked and not typed.
 * While nothing is chosen, only the label and the arrow are visible.
 */
const Choice = ({ label, value, onTap }: { label: string; value: string; onTap: () => void }) => (
  <DebouncedTapArea className={styles.field} onTap={onTap}>
    <span>{label}</span>
    <span className={styles.value}>
      {value}
      <img src={AppImages.rightArrow} alt="" />
    </span>
  </DebouncedTapArea>
)

/**
 * The explicit `aria-label` keeps the button's name when the thumbnail takes the place of the
 * text. The test of this form finds the button by that name.
 */
const CardSide = ({ label, photo, onTap }: { label: string; photo?: AlbumAsset; onTap: () => void }) => (
  <DebouncedTapArea className={styles.side} aria-label={label} onTap={onTap}>
    {photo ? <PickerThumbnail asset={photo} /> : label}
  </DebouncedTapArea>
)
