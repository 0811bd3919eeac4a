import { type FormEvent, type ReactNode, useState } from 'react'
import { closeKeyboard } from '@/platform/closeKeyboard'
import { AppImages } from '@/ui/AppImages'
import { rem } from '@/ui/rem'
import styles from './SearchInputBar.module.css'
import { useTypedWord } from './useTypedWord'

/** The events of a search bar. */
export interface SearchBarDelegate {
  onChange?: (text: string) => void
  /** Debounced: gets the text when the user pauses, or presses the search key. For results that follow the typing. */
  onTyped?: (word: string) => void
  /** Debounce time in milliseconds. 0 where the search needs no request. */
  pause?: number
  /** Called for the keyboard's search key, also with an empty text. The keyboard is closed by then. */
  onSearch?: (text: string) => void
  /** Makes the whole bar a button: it shows a text, and typing happens on the page that it opens. */
  onTap?: () => void
}

interface SearchInputBarProps extends SearchBarDelegate {
  /** Left out, the bar keeps its text itself. */
  value?: string
  hint?: string
  /** Without an icon and a background, for a page that has its own icon beside the bar. */
  bare?: boolean
  /** Stands before the text, and tells what is searched: the name of a chat. */
  scope?: string
  /** In px of the design. */
  height?: number
  autoFocus?: boolean
  /** Behind the field: 取消. */
  trailing?: ReactNode
  className?: string
}

/** The round grey search field of the search pages. */
export function SearchInputBar(props: SearchInputBarProps) {
  const { hint, bare, scope, height = 40, onChange, onTyped, pause, onSearch, onTap, trailing, className = '' } = props
  const [own, setOwn] = useState('')
  const text = props.value ?? own
  const { tellNow, handlers } = useTypedWord(text, (word) => onTyped?.(word), pause)
  const change = (next: string) => {
    setOwn(next)
    onChange?.(next)
  }
  const search = (event: FormEvent) => {
    event.preventDefault()
    closeKeyboard()
    tellNow()
    onSearch?.(text)
  }
  const clear = () => {
    closeKeyboard()
    change('')
  }

  const icon = <img src={AppImages.search} alt="" className={styles.icon} />
  return (
    <div className={`${styles.row} ${className}`}>
      {onTap ? (
        <button type="button" className={styles.box} style={{ height: rem(height) }} onClick={onTap}>
          {icon}
          <span className={text ? styles.text : styles.hint}>{text || hint}</span>
        </button>
      ) : (
        // A form, because browsers do not submit it for the Enter that ends a word of an input method (IME).
        <form
          action="."
          className={`${styles.box} ${bare ? styles.bare : ''}`}
          style={{ height: rem(height) }}
          onSubmit={search}
        >
          <label className={styles.field}>
            {!bare && icon}
            {scope && <span className={styles.scope}>{scope}</span>}
            <input
              type="search"
              enterKeyHint="search"
              autoComplete="off"
              autoCapitalize="none"
              className={styles.text}
              placeholder={hint}
              value={text}
              // biome-ignore lint/a11y/noAutofocus: for pages that are opened to type in
              autoFocus={props.autoFocus}
              onChange={({ target }) => change(target.value)}
              {...handlers}
            />
          </label>
          {text && (
            <button type="button" data-small className={styles.clear} aria-label="清空" onClick={clear}>
              <img src={AppImages.delete} alt="" />
            </button>
          )}
        </form>
      )}
      {trailing}
    </div>
  )
}
