import { type ButtonHTMLAttributes, useRef } from 'react'

const pause = 1000

/** Debounces taps: ignores one within a second after the last accepted one. A double tap must not open or send twice. */
export function useDebouncedTap<Arguments extends unknown[]>(onTap: ((...args: Arguments) => void) | undefined) {
  const lastTap = useRef(Number.NEGATIVE_INFINITY)
  return (...args: Arguments) => {
    const now = performance.now()
    if (now - lastTap.current <= pause) return
    lastTap.current = now
    onTap?.(...args)
  }
}

interface DebouncedTapAreaProps extends Omit<ButtonHTMLAttributes<HTMLButtonElement>, 'onClick'> {
  onTap?: () => void
}

/** A button that ignores the second tap of a double tap. `data-small` is explained in theme.css. */
export function DebouncedTapArea({ onTap, ...rest }: DebouncedTapAreaProps) {
  const tap = useDebouncedTap(onTap)
  return <button type="button" {...rest} onClick={() => tap()} />
}
