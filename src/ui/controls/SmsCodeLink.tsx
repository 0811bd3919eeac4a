import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './SmsCodeLink.module.css'
import { useCodeRequest } from './useCodeRequest'

interface SmsCodeLinkProps {
  /** As it stands in the field above. */
  mobile: string
  /** Sends the code. False: it has failed, and the link comes back at once. */
  onRequestCode: () => Promise<boolean>
}

/** 获取验证码 beside a code field, there as soon as a number stands above. Another number may be sent a code at once. */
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
