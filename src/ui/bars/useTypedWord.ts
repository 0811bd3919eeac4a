import { useEffect, useEffectEvent, useRef, useState } from 'react'

/** Whoever types on does not ask for each letter. */
const typingPause = 1000

/**
 * Tells what a field asks for: its text when the user pauses, or at once when he has emptied it or calls `tellNow`. The
 * letters on the way to a Chinese word are no text yet, so the field, or what is around it, needs the `handlers`.
 */
export function useTypedWord(text: string, onTyped: (word: string) => void, pause = typingPause) {
  const [isComposing, setComposing] = useState(false)
  const told = useRef(text)
  const tellNow = () => {
    if (text === told.current) return
    told.current = text
    onTyped(text)
  }
  const tell = useEffectEvent(tellNow)
  useEffect(() => {
    if (isComposing) return
    const timer = setTimeout(() => tell(), text === '' ? 0 : pause)
    return () => clearTimeout(timer)
  }, [text, isComposing, pause])
  const handlers = { onCompositionStart: () => setComposing(true), onCompositionEnd: () => setComposing(false) }
  return { tellNow, handlers }
}
