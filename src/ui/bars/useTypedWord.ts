import { useEffect, useEffectEvent, useRef, useState } from 'react'

/** Whoever types on does not ask for each letter. */
const typingPause = 1000

/**
 * Tells what a field asks for: its text when the user pauses, or at once when he has emptied it or calls `tellNow`. The
 * letters on the way to a Chinese word are no text yet, so the field, or what is around it, needs the `handlers`. Blanks around
 * it do not count: keyboards add one to a word that they complete.
 */
export function useTypedWord(text: string, onTyped: (word: string) => void, pause = typingPause) {
  const [isComposing, setComposing] = useState(false)
  const word = text.trim()
  const told = useRef(word)
  const tellNow = () => {
    if (word === told.current) return
    told.current = word
    onTyped(word)
  }
  const tell = useEffectEvent(tellNow)
  useEffect(() => {
    if (isComposing) return
    const timer = setTimeout(() => tell(), word === '' ? 0 : pause)
    return () => clearTimeout(timer)
  }, [word, isComposing, pause])
  const handlers = { onCompositionStart: () => setComposing(true), onCompositionEnd: () => setComposing(false) }
  return { tellNow, handlers }
}
