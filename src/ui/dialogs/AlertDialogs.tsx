/*
 * Opens the app's ready-made dialogs: a question with two answers, two cards that only tell
 * something, and a card that takes a code sent by SMS. The question goes through `showAlertBox`,
 * the cards directly through `showOverlay`, which hands their views a function to close them. The
 * typed code lives in the state of its card and reaches the caller only through `onSubmit`.
 */
import { type FormEvent, type ReactNode, useState } from 'react'
import { AppImages } from '@/ui/AppImages'
import { colors } from '@/ui/colors'
import { SmsCodeInput } from '@/ui/controls/SmsCodeInput'
import { StyledButton } from '@/ui/controls/StyledButton'
import { Text } from '@/ui/Text'
import { showAlertBox } from './AlertBox'
import styles from './AlertDialogs.module.css'
import { showOverlay } from './showOverlay'

interface AlertOptions {
  /** An empty one shows no title. */
  title?: string
  content?: ReactNode
  cancelText?: string
  /**
   * Has to differ from `cancelText`, because the box uses the texts of its answers as React keys.
   */
  confirmText?: string
  /** For an offer that costs nothing: it stands out, and on the left. */
  confirmFirst?: boolean
  /**
   * Runs only when its button is tapped. Closing the box by Back calls neither this nor
   * `onConfirm`.
   */
  onCancel?: () => void
  onConfirm: () => void
}

interface CodeInputOptions {
  /** The phone number that gets the code. */
  mobile: string
  /** Gets the six digits. */
  onSubmit: (code: string) => void
  /** Sends the code. Resolves with false when it failed. */
  onRequestCode: () => Promise<boolean>
}

/**
 * Shared by the cards. It is spread first, so that a card can replace a value, as the one for a
 * deleted series does with `closesOnTap`.
 */
const card = { scrim: 'rgb(0 0 0 / 50%)', closesOnTap: 'outside' } as const

export const AlertDialogs = {
  /** A question with two answers. */
  showAlert({
    title = '温馨提示',
    content,
    cancelText = '取消',
    confirmText = '确定',
    confirmFirst,
    ...acts
  }: AlertOptions) {
    // The colour given here replaces the main colour that the box would give to `confirm`, so only
    // an offer with `confirmFirst` keeps it.
    showAlertBox({
      title,
      content,
      cancel: { text: cancelText, onTap: acts.onCancel },
      confirm: { text: confirmText, color: confirmFirst ? colors.main : colors.text, onTap: acts.onConfirm },
      confirmFirst,
    })
  },

  showLikesTotal(name: string, count: string) {
    showOverlay((close) => <LikesTotalCard name={name} count={count} onClose={close} />, { ...card, label: '获赞' })
  },

  showSeriesDeletedDialog() {
    showOverlay(
      () => (
        <Text size={17} color={colors.secondary} weight="light" lineHeight={2.2} className={styles.seriesDeleted}>
          {'此摄影服务已删除\n请点击摄影师头像进入个人主页\n看看其他摄影服务吧~~'}
        </Text>
      ),
      { ...card, closesOnTap: 'anywhere', label: '此摄影服务已删除' },
    )
  },

  /** Sends a code to the user's phone and asks for it. */
  showCodeInput(options: CodeInputOptions) {
    showOverlay((close) => <CodeInputCard {...options} onClose={close} />, { ...card, label: '输入验证码' })
  },
}

function LikesTotalCard({ name, count, onClose }: { name: string; count: string; onClose: () => void }) {
  return (
    <div className={styles.likes}>
      <img src={AppImages.thumbUp} alt="" className={styles.thumb} />
      <Text size={15} color={colors.poster} weight="light" lines={2} className={styles.likesText}>
        “{name}”共获得 {count} 个赞
      </Text>
      <StyledButton outlined width={83} height={26} color={colors.secondary} onTap={onClose}>
        确定
      </StyledButton>
    </div>
  )
}

function CodeInputCard({ mobile, onSubmit, onRequestCode, onClose }: CodeInputOptions & { onClose: () => void }) {
  const [code, setCode] = useState('')
  // Reached in two ways: Enter submits the form with an event, whose default would load the page
  // anew, and the button calls it without one.
  const submit = (event?: FormEvent) => {
    event?.preventDefault()
    // `SmsCodeInput` passes on digits only and at most six, so the length alone tells whether the
    // code is complete. A shorter one leaves the card open.
    if (code.length < 6) return
    // Closes before it acts, like the answers of the alert box.
    onClose()
    onSubmit(code)
  }
  return (
    <form className={styles.code} onSubmit={submit}>
      <h2 className={styles.codeTitle}>输入验证码</h2>
      <button type="button" data-small className={styles.close} aria-label="关闭" onClick={onClose}>
        <img src={AppImages.delete} alt="" />
      </button>
      <SmsCodeInput mobile={mobile} value={code} onChange={setCode} onRequestCode={onRequestCode} />
      <StyledButton width={85} height={26} className={styles.submit} onTap={submit}>
        确认
      </StyledButton>
    </form>
  )
}
