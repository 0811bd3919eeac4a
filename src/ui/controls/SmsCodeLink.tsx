import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './SmsCodeLink.module.css'
import { useCodeRequest } from './useCodeRequest'

interface SmsCodeLinkProps {
  /** The text of the phone number's field. */
  mobile: string
  /** Sends the code. Resolves with false when it failed: the user can then ask again at once. */
  onRequestCode: () => Promise<boolean>
}

/**
 * 获取验证码 beside a code field, once a phone number has been typed. The countdown belongs to that number: another one can get a
 * code at once.
 */
export function SmsCodeLink(props: SmsCodeLinkProps) {
  return props.mobile ? <CountingLink key={props.mobile} {...props} /> : null
}

function CountingLink({ onRequestCode }: SmsCodeLinkProps) {
  const { requestCode, secondsLeft, isCounting } = useCodeRequest(onRequestCode)
  return (
    <DebouncedTapArea data-small className={styles.link} disabled={isCounting} onTap={requestCode}>
      {isCounting ? `重新发送（${secondsLeft}s）` : '获取验证码'}
    </DebouncedTapArea>
  )
}
