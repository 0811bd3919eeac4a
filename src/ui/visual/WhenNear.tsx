import { type ReactNode, type RefObject, useEffect, useRef, useState } from 'react'

interface WhenNearProps {
  /** The element that scrolls. */
  scroller: RefObject<HTMLElement | null>
  /** Gives the place its size, with or without the content. */
  className: string | undefined
  children: ReactNode
}

/** Lazy loading: mounts its content once the place is nearly in view, and then keeps it. */
export function WhenNear({ scroller, className, children }: WhenNearProps) {
  const place = useRef<HTMLDivElement>(null)
  const [isNear, setNear] = useState(false)
  useEffect(() => {
    if (!place.current || isNear) return
    const observer = new IntersectionObserver((entries) => setNear(entries.some((entry) => entry.isIntersecting)), {
      root: scroller.current,
      rootMargin: '50%',
    })
    observer.observe(place.current)
    return () => observer.disconnect()
  }, [scroller, isNear])
  return (
    <div ref={place} className={className}>
      {isNear && children}
    </div>
  )
}
