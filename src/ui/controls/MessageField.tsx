import type { KeyboardEvent, Ref } from 'react'
import { isIos } from '@/platform/isIos'
import { rem } from '@/ui/rem'
import { GrowingField } from './GrowingField'
import styles from './MessageField.module.css'
import { useTyping } from './useTyping'

interface MessageFieldProps {
  ref?: Ref<HTMLTextAreaElement>
  value: string
  hint: string
  /** In characters; an emoji is one. */
  maximumLength?: number
  /** Of the text, in px of the design. The hint keeps its own. */
  size?: number
  readOnly?: boolean
  autoFocus?: boolean
  className?: string
  onChange: (text: string) => void
  onSend: () => void
  onFocus?: () => void
  onBlur?: () => void
}

/** A computer's keyboard has no other key to send with; on the glass of a phone Enter makes a new line. */
const sendsByEnter = () => isIos() || window.matchMedia('(hover: hover) and (pointer: fine)').matches

/** What is said to somebody: it grows with its text, and an iPhone's keyboard has a key that sends it. */
export function MessageField(props: MessageFieldProps) {
  const { hint, maximumLength, size = 15, className = '', onChange, onSend, ...field } = props
  const typing = useTyping({ onChange, maximumLength })
  const onKeyDown = (event: KeyboardEvent) => {
    const { isComposing, keyCode } = event.nativeEvent
    // The Enter that ends a word of the input method: Safari calls the word finished before, and gives the key this number.
    const endsWord = isComposing || keyCode === 229
    if (event.key !== 'Enter' || event.shiftKey || endsWord || !sendsByEnter()) return
    event.preventDefault()
    onSend()
  }
  return (
    <GrowingField
      {...field}
      {...typing}
      className={`${styles.field} ${className}`}
      style={{ fontSize: rem(size) }}
      placeholder={hint}
      enterKeyHint={isIos() ? 'send' : 'enter'}
      onKeyDown={onKeyDown}
    />
  )
}

interface SendButtonProps {
  disabled?: boolean
  onTap: () => void
}

/** Beside the field, for keyboards without such a key. */
export function SendButton({ disabled, onTap }: SendButtonProps) {
  if (isIos()) return null
  return (
    <button
      type="button"
      data-small
      className={styles.send}
      disabled={disabled}
      // The field keeps the focus, and the keyboard stays.
      onMouseDown={(event) => event.preventDefault()}
      onClick={onTap}
    >
      发送
    </button>
  )
}
