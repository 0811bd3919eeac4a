/*
 * Shows one of several views for the user's application, chosen by the step that
 * `CertificationStatusBloc` derives from the opening reason and the server's status. The page
 * closes through `navigator.pop`, and the value passed there tells the opener what comes next:
 * nothing, `AgainAuth` or `ChangeUser`. The form reports unsaved input up to the page, where it
 * decides whether the back arrow asks first. An approved user gets the session renewed before the
 * mode can change.
 */
import { type ReactNode, useCallback, useEffect, useRef, useState } from 'react'
import { renewUserSession } from '@/auth/userSession'
import { attempt } from '@/core/attempt'
import { TripleState } from '@/core/bloc/states'
import { useBlocState, useOwned } from '@/core/bloc/useBloc'
import { DateFormat, formatChineseDate } from '@/core/DateUtil'
import { navigator } from '@/core/navigator'
import { AppGlobals } from '@/models/AppGlobals'
import { showToast } from '@/platform/showToast'
import { AppImages } from '@/ui/AppImages'
import { CommonAppBar } from '@/ui/bars/CommonAppBar'
import { colors } from '@/ui/colors'
import { StyledButton } from '@/ui/controls/StyledButton'
import { openOnAnswer } from '@/ui/dialogs/openOnAnswer'
import { SpinnerAnimation } from '@/ui/dialogs/SpinnerAnimation'
import { useAskedBack } from '@/ui/dialogs/useAskedBack'
import { RecordPage } from '@/ui/visual/RecordPage'
import { CertificationFormPage } from './CertificationFormPage'
import { AuthCameristType, type CertificationData, CertificationStatusBloc } from './CertificationStatusBloc'
import styles from './CertificationStatusPage.module.css'

interface CertificationStatusPageProps {
  typeIn: AuthCameristType
}

/**
 * Ties the route's path to its arguments, so that the compiler checks what is pushed with it.
 */
declare module '@/core/navigator' {
  interface RouteArguments {
    '/authCameristPage': CertificationStatusPageProps
  }
}

/**
 * One title for each step. 'nothing' has an empty one, since its content is empty, too.
 */
const titles = {
  form: '摄影师商户入驻申请',
  progress: '审核进度',
  approved: '审核通过',
  refused: '审核失败',
  nothing: '',
}

/** The state of the user's application to become a photographer. Closes with what the user wants to do next. */
export function CertificationStatusPage({ typeIn }: CertificationStatusPageProps) {
  const bloc = useOwned(() => new CertificationStatusBloc(typeIn))
  const state = useBlocState(bloc)
  const step = bloc.data?.step
  // Before there is data, a `TripleState` gets the general title, and any other state leaves the
  // bar empty.
  const title = step ? titles[step] : state instanceof TripleState ? '认证摄影师' : ''
  // Set by the form through `buildStep`. The setter is passed on as it is because its identity is
  // stable: the form's effect depends on it and would otherwise run after every render of this
  // page.
  const [isWritten, setWritten] = useState(false)
  const leave = useAskedBack(isWritten)
  return (
    <RecordPage
      bloc={bloc}
      loadKey={{ username: AppGlobals.currentUser?.username }}
      buildTopBar={() => <CommonAppBar title={title} flat onBack={leave} />}
      buildContent={(data) => buildStep(data, setWritten)}
    />
  )
}

/**
 * Refusal is the case left over after the other four steps, so a new step needs a branch of its
 * own above the last return. From the refused view, `againAuth` closes the page with `AgainAuth`.
 * Opened with that type, the bloc gives the form although the status is still refused.
 */
function buildStep({ step, status }: CertificationData, onWritten: (isWritten: boolean) => void): ReactNode {
  const { birth, gender, register_begin_tm, fail_text } = status
  if (step === 'form') return <CertificationFormPage birth={birth} gender={gender} onWritten={onWritten} />
  if (step === 'progress') return <CertificationProgressPage register_begin_tm={register_begin_tm} />
  if (step === 'nothing') return null
  if (step === 'approved') return <ChangeOfMode register_begin_tm={register_begin_tm} />
  return (
    <CertificationFailedPage
      fail_text={fail_text}
      backHome={() => navigator.pop()}
      againAuth={() => navigator.pop(AuthCameristType.AgainAuth)}
    />
  )
}

/**
 * Prints the time just as the server sent it, unlike the approved view, which formats it as a
 * date.
 */
export const CertificationProgressPage = ({ register_begin_tm }: { register_begin_tm?: string }) => (
  <>
    <p className={styles.band}>您的资料已经提交，请耐心等待工作人员审核</p>
    <ol className={styles.steps}>
      <li>
        <i className={styles.dot} />
        <h2>
          提交资料审核 <time>{register_begin_tm}</time>
        </h2>
      </li>
      <li>
        <img src={AppImages.authLine} alt="" className={styles.line} />
        <img src={AppImages.authStanding} alt="" className={styles.standing} />
        <h2>平台审核中</h2>
        <p>您的认证资料已收到，审核周期为1-3个工作日，请耐心等待。</p>
      </li>
    </ol>
  </>
)

/** Renews the session as soon as the approval is shown: the user is a photographer from then on. */
function ChangeOfMode({ register_begin_tm }: { register_begin_tm?: string }) {
  // A ref, because `changeUser` has to see the result right after the wait. A state value would
  // still be the one from the render in which the button was tapped.
  const isRenewed = useRef(false)
  // The empty dependency list keeps the function the same, so the effect below does not repeat the
  // request on later renders.
  const renew = useCallback(async () => {
    if (isRenewed.current) return
    // A failure leaves the flag false, and the next tap tries again. After a success, further taps
    // skip the request.
    if (await attempt('renewUserSession', renewUserSession)) isRenewed.current = true
  }, [])
  // `void` drops the promise, since an effect may return only a cleanup function.
  useEffect(() => void renew(), [renew])

  // If the renewal on mounting failed, the tap repeats it: another failure shows the toast and the
  // page stays, while a success closes it with `ChangeUser`. If it had already succeeded, `renew`
  // returns without a request.
  const changeUser = () =>
    openOnAnswer('photographer mode', renew, () => {
      if (isRenewed.current) SpinnerAnimation.show(() => navigator.pop(AuthCameristType.ChangeUser))
      else showToast('切换失败，请重试')
    })
  return <CertificationApprovedView register_begin_tm={register_begin_tm} changeUser={changeUser} />
}

interface CertificationApprovedViewProps {
  register_begin_tm?: string
  changeUser: () => void
}

/**
 * Holds no state and gets its action from outside, so it can be rendered without a session. The
 * same goes for the refused view below.
 */
export const CertificationApprovedView = ({ register_begin_tm, changeUser }: CertificationApprovedViewProps) => (
  <div className={styles.result}>
    <img src={AppImages.authSuccess} alt="" className={styles.success} />
    <h2>恭喜通过审核</h2>
    <p className={styles.welcome}>您已正式成为签约摄影师</p>
    <p className={styles.welcome}>Quovix.Club全球精英摄影师俱乐部</p>
    <time>{formatChineseDate(register_begin_tm, DateFormat.ZH_YEAR_MONTH_DAY)}</time>
    <StyledButton className={styles.change} width={134} height={40} size={14} onTap={changeUser}>
      切换至摄影师模式
    </StyledButton>
  </div>
)

interface CertificationFailedPageProps {
  fail_text?: string
  backHome: () => void
  againAuth: () => void
}

export const CertificationFailedPage = ({ fail_text, backHome, againAuth }: CertificationFailedPageProps) => (
  <div className={styles.result}>
    <img src={AppImages.authFail} alt="" className={styles.failure} />
    <h2 className={styles.refused}>审核未通过</h2>
    <p className={styles.reason}>{fail_text}</p>
    <div className={styles.choice}>
      <StyledButton width={104} height={40} size={14} color={colors.faint} onTap={backHome}>
        返回首页
      </StyledButton>
      <StyledButton width={104} height={40} size={14} onTap={againAuth}>
        再次审核
      </StyledButton>
    </div>
  </div>
)
