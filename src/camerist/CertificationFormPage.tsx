import { type ReactNode, useEffect, useState } from 'react'
import { appliedWorks, longest } from '@/agreed/limits'
import { isValidEmail } from '@/agreed/validation'
import { navigator } from '@/core/navigator'
import { RouteTable } from '@/core/RouteTable'
import { AddImageGridView } from '@/media/picker/AddImageGridView'
import { PickerThumbnail } from '@/media/picker/PickerThumbnail'
import { handOver } from '@/media/upload/handOver'
import { ProtocolType } from '@/models/ProtocolType'
import type { AlbumAsset } from '@/platform/media/photoLibrary'
import { showToast } from '@/platform/showToast'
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
  birth?: string
  gender?: string
}

/** The application of somebody who wants to be a photographer. It is kept on the phone until he is one. */
export function CertificationFormPage({ birth, gender }: CertificationFormPageProps) {
  const [draft, setDraft] = useState<CertificationDraft>()
  useEffect(() => {
    CertificationDraft.restore({ birth, gender }).then(setDraft)
  }, [birth, gender])
  return draft ? <CertificationForm draft={draft} /> : <SmallSpinner />
}

function CertificationForm({ draft }: { draft: CertificationDraft }) {
  const { form, works, read, change, changeWorks, pickSide, choose } = useCertificationForm(draft)
  const [isAgreed, setAgreed] = useState(true)
  const { real_name = '', birth = '', gender = '', address = '', email = '', homepage = '', front, back } = form
  const isFilledIn = [real_name, birth, gender, address, email].every((text) => text.trim() !== '')
  const isReady = isFilledIn && front && back && works.length >= appliedWorks.fewest && isAgreed
  const submit = async () => {
    // Keyboards add a blank after a suggestion.
    const typed = { real_name: real_name.trim(), email: email.trim(), homepage: homepage.trim() }
    if (!isValidEmail(typed.email)) return showToast('请输入正确的邮箱')
    if (!(await photosAreTaken())) return
    handOver({
      taskType: 'uploadIDCard',
      // Only this order tells them apart.
      sourceItems: read().photos,
      finishParams: { ...typed, address, birth, gender, status: '1' },
      form: { title: '入驻资料' },
    })
  }

  return (
    <div className={styles.form}>
      <Field label="姓名">
        <Input value={real_name} onChange={(text) => change({ real_name: text })} />
      </Field>
      <Choice label="生日" value={birth} onTap={() => choose('birth', chooseBirthday)} />
      <Choice label="性别" value={genderName(gender)} onTap={() => choose('gender', chooseGender)} />
      <Choice label="常住地址" value={address.replace(',', ' ')} onTap={() => choose('address', chooseAddress)} />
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

const Input = (props: InputProps) => (
  <AppTextField {...props} height={35} size={15} maximumLength={longest.application} />
)

const Choice = ({ label, value, onTap }: { label: string; value: string; onTap: () => void }) => (
  <DebouncedTapArea className={styles.field} onTap={onTap}>
    <span>{label}</span>
    <span className={styles.value}>
      {value}
      <img src={AppImages.rightArrow} alt="" />
    </span>
  </DebouncedTapArea>
)

const CardSide = ({ label, photo, onTap }: { label: string; photo?: AlbumAsset; onTap: () => void }) => (
  <DebouncedTapArea className={styles.side} aria-label={label} onTap={onTap}>
    {photo ? <PickerThumbnail asset={photo} /> : label}
  </DebouncedTapArea>
)
