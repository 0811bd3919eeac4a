import { useEffect, useEffectEvent } from 'react'
import { DebouncedTapArea } from '@/ui/visual/DebouncedTapArea'
import styles from './SmsCodeInput.module.css'
import { useCodeRequest } from './useCodeRequest'

const codeLength = 6
/** Time for the user to read the dialog before the message with the code arrives, in milliseconds. */
const firstRequestDelay = 1000

interface SmsCodeInputProps {
  /** The phone number that gets the code. */
  mobile: string
  value: string
  /** Called with each change. The code is complete when it has six digits. */
  onChange: (code: string) => void
  /** Sends the code: once automatically, then whenever the user asks. Resolves with false when it failed. */
  onRequestCode: () => Promise<boolean>
}

/** The six digits of a code that has been sent to the user's phone. */
export function SmsCodeInput({ mobile, value, onChange, onRequestCode }: SmsCodeInputProps) {
  const { requestCode, secondsLeft, isCounting, hasSent } = useCodeRequest(onRequestCode)

  const requestFirst = useEffectEvent(() => {
    if (!isCounting && !hasSent) requestCode()
  })
  useEffect(() => {
    const timer = setTimeout(requestFirst, firstRequestDelay)
    return () => clearTimeout(timer)
  }, [])

  return (
    <div className={styles.input}>
      <p className={styles.mobile}>
        {mobile.replace(/^(.{3}).{4}/, '$1****')}
        <DebouncedTapArea data-small className={styles.link} disabled={isCounting} onTap={requestCode}>
          {isCounting ? `${secondsLeft}s` : hasSent ? '重发验证码' : '获取验证码'}
          {isCounting && <span className={styles.suffix}> 后重发</span>}
        </DebouncedTapArea>
      </p>
      <div className={styles.code}>
        <CodeCellsPainter code={value} />
        <input
          className={styles.field}
          aria-label="验证码"
          // biome-ignore lint/a11y/noAutofocus: its dialog opens to take the code
          autoFocus
          inputMode="numeric"
          autoComplete="one-time-code"
          enterKeyHint="go"
          value={value}
          onChange={({ target }) => onChange(takeCode(value, target.value))}
          // The cells draw a cursor behind the last digit, so the real one has to be there, too.
          onSelect={({ currentTarget }) => currentTarget.setSelectionRange(codeLength, codeLength)}
        />
      </div>
    </div>
  )
}

/** A whole code that arrives at once, pasted or offered by the phone, takes the place of what was typed. */
function takeCode(before: string, text: string): string {
  const digitsOf = (part: string) => part.replace(/\D/g, '')
  const added = digitsOf(text.slice(before.length))
  return added.length >= codeLength ? added.slice(0, codeLength) : digitsOf(text).slice(0, codeLength)
}

function CodeCellsPainter({ code }: { code: string }) {
  return (
    <div className={styles.cells} aria-hidden="true">
      {Array.from({ length: codeLength }, (_, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a cell is its place
        <span key={place} data-filled={place < code.length || undefined} data-next={place === code.length || undefined}>
          {code[place]}
        </span>
      ))}
    </div>
  )
}
