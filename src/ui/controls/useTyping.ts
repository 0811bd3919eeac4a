import type { ChangeEvent, CompositionEvent } from 'react'
import { charactersOf } from '@/agreed/characters'
import { showToast } from '@/platform/showToast'

type Field = HTMLInputElement | HTMLTextAreaElement

interface TypingOptions {
  onChange: (text: string) => void
  /** For numbers. With `maximumLength`, all characters but digits and points are removed. */
  isNumeric?: boolean
  /** In characters as the user counts them: an emoji is one. */
  maximumLength?: number
}

/**
 * Handlers that keep the text of a field within its limits. While an input method (IME) composes a Chinese word, they wait: changing
 * its letters would break the word.
 */
export function useTyping({ onChange, ...limits }: TypingOptions) {
  /** Returns whether something was removed. */
  const trim = (field: Field): boolean => {
    const caret = field.selectionStart ?? field.value.length
    const [before, after] = fitText(field.value.slice(0, caret), field.value.slice(caret), limits)
    if (before + after === field.value) return false
    field.value = before + after
    field.setSelectionRange(before.length, before.length)
    // The end of a long text may be out of sight, so the user is told that it is missing.
    if (field instanceof HTMLTextAreaElement) showToast(`最多只能输入${limits.maximumLength}字`)
    return true
  }
  return {
    onChange: ({ currentTarget, nativeEvent }: ChangeEvent<Field>) => {
      if (!(nativeEvent as InputEvent).isComposing) trim(currentTarget)
      onChange(currentTarget.value)
    },
    onCompositionEnd: ({ currentTarget }: CompositionEvent<Field>) => {
      if (trim(currentTarget)) onChange(currentTarget.value)
    },
  }
}

/**
 * What other keyboards, such as Chinese ones, have in place of a decimal point. After other characters than digits it is
 * punctuation, as in a pasted sentence.
 */
const otherPoints = /(^|\d)[,，。．]/g

/** The text before and after the caret, within its limits. A text that is too long loses the end of what has just been typed. */
export function fitText(
  before: string,
  after: string,
  { isNumeric, maximumLength = Number.POSITIVE_INFINITY }: Omit<TypingOptions, 'onChange'>,
): [before: string, after: string] {
  if (!isNumeric && before.length + after.length <= maximumLength) return [before, after]
  const strange = Number.isFinite(maximumLength) ? /[^\d.]/g : ''
  const keep = (text: string) => charactersOf(isNumeric ? text.replace(otherPoints, '$1.').replace(strange, '') : text)
  const [typed, rest] = [keep(before), keep(after)]
  const tooMany = Math.max(0, typed.length + rest.length - maximumLength)
  return [typed.slice(0, Math.max(0, typed.length - tooMany)).join(''), rest.join('')]
}
