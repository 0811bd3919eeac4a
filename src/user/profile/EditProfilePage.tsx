/*
 * Loads the user's profile together with any kept draft, shows both merged in one form, and sends
 * what differs. Edits go into the draft, never into `known`, so the server's values stay available
 * for comparison. Saving checks the input, waits for the photo, closes the page, and only then
 * stores the draft and starts the request.
 */
import { longest } from '@/agreed/limits'
import { isValidEmail } from '@/agreed/validation'
import { chooseBirthday } from '@/camerist/chooseBirthday'
import { chooseAddress, chooseGender, genderName } from '@/camerist/chooseParticulars'
import { photosAreTaken, takePhotos } from '@/camerist/takePhotos'
import { RecordBloc } from '@/core/bloc/RecordBloc'
import { useOwned, useRecord } from '@/core/bloc/useBloc'
import { navigator } from '@/core/navigator'
import { pickImages } from '@/media/picker/pickImages'
import { restoreDraft } from '@/media/restoreDraft'
import type { UserProfile } from '@/models/UserProfile'
import { UserApi } from '@/people/UserApi'
import { showToast } from '@/platform/showToast'
import { DraftStore, profileDraft } from '@/storage/DraftStore'
import { useDraftForm } from '@/storage/usePageDraft'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { TextInputKind } from '@/ui/controls/AppTextField'
import { StyledButton } from '@/ui/controls/StyledButton'
import { KeptChangesRow } from '@/ui/rows/KeptChangesRow'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import { PageScaffold } from '@/ui/visual/PageScaffold'
import { RecordPage } from '@/ui/visual/RecordPage'
import styles from './EditProfilePage.module.css'
import { changesIn, formOf, isOfWork, ProfileDraft } from './ProfileDraft'
import { Face, OwnNumber } from './ProfileHead'
import { ChoiceRow, TextRow } from './ProfileRows'
import { saveProfile, savesEnded } from './saveProfile'
import { WechatRow } from './WechatRow'

/** The profile on the server, and the user's unsaved changes. */
interface Editing {
  /**
   * The base that `changesIn` compares with; it must hold the server's values, not the user's
   * edits.
   */
  known: UserProfile
  begun: ProfileDraft
}

async function load(): Promise<Editing | undefined> {
  // Has to come before the fetch: a profile read while a save is still under way could hold the
  // old values, and the form would then compare with those.
  await savesEnded()
  const known = await UserApi.fetchOwnProfile()
  // Without a profile the result is undefined and the draft is not restored, so the page shows no
  // form.
  return known && { known, begun: await restoreDraft(profileDraft, ProfileDraft) }
}

interface EditProfilePageProps {
  isPhotographer: boolean
}

/** The editor of the user's own profile. `editProfile` opens it. */
export function EditProfilePage({ isPhotographer }: EditProfilePageProps) {
  const bloc = useOwned(() => new RecordBloc(load))
  const editing = useRecord(bloc)
  // Unsaved changes of photographers' fields are shown and sent in customer mode, too.
  if (editing) return <ProfileForm {...editing} isPhotographer={isPhotographer || isOfWork(editing.begun)} />
  return <RecordPage bloc={bloc} buildTopBar={() => <CommonAppBar />} buildContent={() => null} />
}

function ProfileForm({ known, begun, isPhotographer }: Editing & EditProfilePageProps) {
  // `draft` belongs to this render, while `latest.current` also has changes made since, which
  // `save` needs after its wait.
  const [draft, change, latest] = useDraftForm(profileDraft, ProfileDraft, begun)
  const form = formOf(known, draft)
  const { nickname = '', birth = '', gender = '', real_name = '', address = '', email = '' } = form

  const pickFace = async () => {
    // Picking nothing passes an empty list. The photo enters the draft through `take`, so `save`
    // has to wait for `photosAreTaken`.
    takePhotos((await pickImages(1)) ?? [], { take: (photo) => change({ photo }) })
  }
  const chooseBirth = async () => {
    // The chooser works with dashes, the profile with Chinese units: '1990年05月20日' goes in as
    // '1990-05-20' and is turned back below. An empty birthday does not match and is passed on as
    // it is.
    const chosen = await chooseBirthday(birth.replace(/(\d+)年(\d+)月(\d+)日/, '$1-$2-$3'))
    // A chooser closed without a choice leaves the draft untouched; the same holds for gender and
    // address.
    if (chosen) change({ birth: chosen.replace(/(\d+)-(\d+)-(\d+)/, '$1年$2月$3日') })
  }
  const changeGender = async () => {
    const chosen = await chooseGender(gender)
    if (chosen) change({ gender: chosen })
  }
  const changeAddress = async () => {
    const chosen = await chooseAddress(address)
    if (chosen) change({ address: chosen })
  }
  const save = async () => {
    // The server ignores empty names.
    if (!nickname.trim()) return showToast('请输入昵称')
    // A real name is demanded only if the server already has one, so a photographer who never gave
    // a name can still save the other fields.
    if (isPhotographer && known.real_name && !real_name.trim()) return showToast('请输入姓名')
    // Customers see neither the e-mail address nor the real name, so they could not correct them.
    if (isPhotographer && email && !isValidEmail(email)) return showToast('请输入正确的邮箱')
    // Ignores upper and lower case. The space between the names keeps the end of one and the
    // beginning of the other from forming the word together. In customer mode the real name is not
    // shown, so it is not checked.
    if (/quovix/i.test(isPhotographer ? `${nickname} ${real_name}` : nickname)) return showToast('该名称已被占用')
    // Comes after the checks of the text, so a wrong entry is reported without waiting for the
    // photo.
    if (!(await photosAreTaken())) return
    showToast('正在提交个人资料')
    // The page closes before the request is sent, and the result 'saved' tells the opener so. The
    // code below still runs and must not rely on the form being shown.
    navigator.pop('saved')
    // Fields set back to their old value drop out: a nickname changed from A to B and back to A is
    // not sent.
    const changes = changesIn(latest.current, known)
    // The mark makes the form show the row of kept changes if the editor is opened again while
    // this draft still exists.
    const saved = ProfileDraft.of({ ...changes, isSaved: '1' })
    // Written before the request starts, so the changes outlast a failed one. Without changes,
    // undefined takes the place of the draft.
    DraftStore.write(profileDraft, Object.keys(changes).length > 0 ? saved : undefined)
    saveProfile(saved, known, isPhotographer)
  }

  return (
    <PageScaffold
      className={styles.page}
      bar={
        <CommonAppBar
          light
          backgroundColor="rgb(0 0 0 / 23%)"
          actions={
            <DebouncedTapArea data-small className={styles.changeFace} onTap={pickFace}>
              修改头像
            </DebouncedTapArea>
          }
        />
      }
      bottom={
        <div className={styles.bottom}>
          <StyledButton width={85} height={26} onTap={save}>
            保存
          </StyledButton>
        </div>
      }
      scrolls
    >
      <Face address={known.photo_url} photo={form.photo} />
      <OwnNumber />
      <div className={styles.rows}>
        {draft.isSaved && <KeptChangesRow onDrop={() => change()} />}
        <TextRow
          label="昵称"
          value={nickname}
          longest={longest.nickname}
          onChange={(text) => change({ nickname: text })}
        />
        <ChoiceRow label="生日" value={birth} onTap={chooseBirth} />
        <ChoiceRow label="性别" hint="请选择性别" value={genderName(gender)} onTap={changeGender} />
        <WechatRow isBound={Boolean(known.wechat)} />
        {isPhotographer && (
          <>
            <TextRow
              label="真实姓名"
              hint="请输入姓名"
              value={real_name}
              longest={50}
              onChange={(text) => change({ real_name: text })}
            />
            <ChoiceRow label="常用地址" value={address} onTap={changeAddress} />
            <ChoiceRow label="联系方式" value={known.phone} />
            <TextRow
              label="电子邮箱"
              value={email}
              longest={50}
              kind={TextInputKind.emailAddress}
              onChange={(text) => change({ email: text })}
            />
          </>
        )}
      </div>
    </PageScaffold>
  )
}
