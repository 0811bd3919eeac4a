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

/** Enter sends on iPhones, whose keyboard labels that key 发送, and on computers. On other phones it makes a new line. */
const sendsByEnter = () => isIos() || window.matchMedia('(hover: hover) and (pointer: fine)').matches

/** The field for a chat message or a comment. It grows with its text. */
export function MessageField(props: MessageFieldProps) {
  const { hint, maximumLength, size = 15, className = '', onChange, onSend, ...field } = props
  const typing = useTyping({ onChange, maximumLength })
  const onKeyDown = (event: KeyboardEvent) => {
    const { isComposing, keyCode } = event.nativeEvent
    // This Enter only ends a word of an input method (IME). Safari reports the end of the word before the key, which then has code 229.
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

/** The button beside the field. Not on iPhones, whose keyboard has a key for it. */
export function SendButton({ disabled, onTap }: SendButtonProps) {
  if (isIos()) return null
  return (
    <button
      type="button"
      data-small
      className={styles.send}
      disabled={disabled}
      // Keeps the focus in the field, so that the keyboard stays open.
      onMouseDown={(event) => event.preventDefault()}
      onClick={onTap}
    >
      发送
    </button>
  )
}
