import { useEffect, useEffectEvent, useRef, useState } from 'react'

/** Debounce time in milliseconds. */
const typingPause = 1000

/**
 * Debounces the text of a search field: tells it when the user pauses, and at once when the field is emptied or `tellNow` is called.
 * `tellNow` also tells a word that was told before: the request for it may have failed.
 * The field, or an element around it, needs the `handlers`: while an input method (IME) composes a Chinese word, its letters are
 * not told. Blanks around the text do not count, because keyboards add one to a word that they complete.
 */
export function useTypedWord(text: string, onTyped: (word: string) => void, pause = typingPause) {
  const [isComposing, setComposing] = useState(false)
  const word = text.trim()
  const told = useRef(word)
  const tellNow = () => {
    told.current = word
    onTyped(word)
  }
  const tell = useEffectEvent(() => word === told.current || tellNow())
  useEffect(() => {
    if (isComposing) return
    const timer = setTimeout(() => tell(), word === '' ? 0 : pause)
    return () => clearTimeout(timer)
  }, [word, isComposing, pause])
  const handlers = { onCompositionStart: () => setComposing(true), onCompositionEnd: () => setComposing(false) }
  return { tellNow, handlers }
}
