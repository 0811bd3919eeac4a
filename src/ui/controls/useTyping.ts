import type { ChangeEvent, CompositionEvent } from 'react'
import { charactersOf } from '@/agreed/characters'
import { showToast } from '@/platform/showToast'

type Field = HTMLInputElement | HTMLTextAreaElement

interface TypingOptions {
  onChange: (text: string) => void
  /** For numbers. With a longest length, what is neither a digit nor a point is left out. */
  isNumeric?: boolean
  /** In characters as the user counts them: an emoji is one. */
  maximumLength?: number
}

/**
 * Handlers for a field whose text has limits. They wait until the input method has finished its word: the letters on the
 * way to a Chinese word are no text yet, and changing them would break it.
 */
export function useTyping({ onChange, ...limits }: TypingOptions) {
  /** True: there was something to leave out. */
  const trim = (field: Field): boolean => {
    const caret = field.selectionStart ?? field.value.length
    const [before, after] = fitText(field.value.slice(0, caret), field.value.slice(caret), limits)
    if (before + after === field.value) return false
    field.value = before + after
    field.setSelectionRange(before.length, before.length)
    // Of a long text the end may be out of sight: nobody would see that it is missing.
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

/** What keyboards of many regions, and Chinese ones, have in place of a point. In a pasted sentence it is none. */
const otherPoints = /(^|\d)[,，。．]/g

/** The text around the caret within its limits. What is too much goes from the end of what has just been typed. */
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
