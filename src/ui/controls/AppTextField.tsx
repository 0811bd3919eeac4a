import { CloseCircleFill } from 'antd-mobile-icons'
import type { CSSProperties, HTMLAttributes, HTMLInputAutoCompleteAttribute, KeyboardEvent } from 'react'
import { rem } from '@/ui/rem'
import styles from './AppTextField.module.css'
import { GrowingField } from './GrowingField'
import { useTyping } from './useTyping'

/** What is typed: decides the keyboard, which characters count, and whether they can be read. */
export enum TextInputKind {
  text,
  multiline,
  number,
  decimal,
  phone,
  datetime,
  emailAddress,
  url,
  password,
}

const keyboards: Partial<Record<TextInputKind, HTMLAttributes<HTMLElement>['inputMode']>> = {
  [TextInputKind.number]: 'numeric',
  [TextInputKind.decimal]: 'decimal',
  [TextInputKind.phone]: 'tel',
  [TextInputKind.emailAddress]: 'email',
  [TextInputKind.url]: 'url',
}

const numericKinds = [TextInputKind.number, TextInputKind.decimal]

interface AppTextFieldProps {
  value: string
  onChange: (text: string) => void
  kind?: TextInputKind
  hint?: string
  /** For screen readers, where neither a hint nor a label tells what the field is for. */
  label?: string
  /** Of the text, in px of the design. */
  size?: number
  color?: string
  /** In characters; an emoji is one. To show a counter, count by `charactersOf`. */
  maximumLength?: number
  /** With more than one, the field grows with its text up to this many lines. */
  lines?: number
  /** In px of the design. With several lines it is the least height. */
  height?: number
  align?: CSSProperties['textAlign']
  autoFocus?: boolean
  showDivider?: boolean
  /** Without the clear button: for short texts among others, and for long ones that a slip of the finger would delete. */
  isPlain?: boolean
  /** Selects the text at the first tap: for a short one that is replaced, not corrected. */
  selectsText?: boolean
  /** What the phone may fill in: 'tel', 'one-time-code', 'new-password' … */
  autoComplete?: HTMLInputAutoCompleteAttribute
}

/** A borderless text field with a hint and, while it holds text, a button that empties it. */
export function AppTextField(props: AppTextFieldProps) {
  const { value, onChange, kind = TextInputKind.text, hint, maximumLength, lines = 1, height = 44 } = props
  const { size = 13, color, align, showDivider = true } = props
  const field = {
    ...useTyping({ onChange, maximumLength, isNumeric: numericKinds.includes(kind) }),
    value,
    placeholder: hint,
    'aria-label': props.label,
    inputMode: keyboards[kind],
    autoComplete: props.autoComplete ?? 'off',
    autoCapitalize: 'none',
    autoFocus: props.autoFocus,
  }
  return (
    <div
      className={`${styles.row} ${showDivider ? styles.divider : ''}`}
      data-centred={(align === 'center' && !props.isPlain) || undefined}
      style={{ color, fontSize: rem(size), minHeight: rem(height), textAlign: align }}
    >
      {lines > 1 ? (
        <GrowingField
          {...field}
          className={styles.lines}
          style={{ maxHeight: `calc(${lines * 1.5}em + ${rem(16)})` }}
        />
      ) : (
        <input
          {...field}
          className={styles.field}
          type={kind === TextInputKind.password ? 'password' : 'text'}
          enterKeyHint="done"
          onKeyDown={leaveOnEnter}
          // Later, because the tap that brings the focus then sets the cursor.
          onFocus={({ currentTarget }) => props.selectsText && setTimeout(() => currentTarget.select())}
        />
      )}
      {value && !props.isPlain && (
        <button
          type="button"
          data-small
          className={styles.clear}
          aria-label="清空"
          // Keeps the focus in the field, so that the keyboard stays open.
          onMouseDown={(event) => event.preventDefault()}
          onClick={({ currentTarget }) => {
            onChange('')
            currentTarget.parentElement?.querySelector<HTMLElement>('input, textarea')?.focus()
          }}
        >
          <CloseCircleFill />
        </button>
      )}
    </div>
  )
}

/** Enter closes the keyboard, unless it only ends a word of an input method (IME). */
function leaveOnEnter({ key, nativeEvent, currentTarget }: KeyboardEvent<HTMLInputElement>) {
  if (key === 'Enter' && !nativeEvent.isComposing) currentTarget.blur()
}
