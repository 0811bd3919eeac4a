import { type RefObject, useEffect } from 'react'
import { hasSwipeBack, navigator, type OpenPage } from '@/core/navigator'
import { enterFrames, giveWayFrames } from './pageMotion'

/** Width of the strip in which the swipe begins, in CSS pixels. */
const stripWidth = 20
/** A finger that moves less than this, in CSS pixels, does not swipe. */
const slop = 8
const settleCurve = 'cubic-bezier(0.18, 1, 0.04, 1)'

interface Swipe {
  startX: number
  startY: number
  /** 1: the page is fully in view. 0: it is out of the screen. */
  value: number
  /** Page widths per second, positive to the right. */
  velocity: number
  lastX: number
  lastTime: number
  animations?: Animation[]
}

const pageBelow = (element: HTMLElement) => element.previousElementSibling as HTMLElement | null

/** Makes paused animations that follow the finger: the page's opening transition, and that of the page below. */
function beginMovement(element: HTMLElement, page: OpenPage): Animation[] {
  const movements: [HTMLElement, Keyframe[] | undefined][] = [[element, enterFrames(page.transition)]]
  const below = pageBelow(element)
  if (below) {
    movements.push([below, giveWayFrames(page.transition)])
    // Covered pages are not painted.
    below.style.visibility = 'visible'
  }
  return movements.flatMap(([target, frames]) => {
    if (!frames) return []
    const animation = target.animate(frames, { duration: 1000, fill: 'both' })
    animation.pause()
    return [animation]
  })
}

/** Removes the animations, so that both pages are again where the stack has them. */
function endMovement(element: HTMLElement, { animations = [] }: Swipe) {
  for (const animation of animations) animation.cancel()
  pageBelow(element)?.style.removeProperty('visibility')
}

const scrub = (swipe: Swipe) => {
  for (const animation of swipe.animations ?? []) animation.currentTime = swipe.value * 1000
}

/** Animates both pages from where the finger left them to the end. */
function settle(swipe: Swipe, target: 0 | 1, duration: number): Promise<void> {
  const runs = (swipe.animations ?? []).map((animation) => {
    const element = (animation.effect as KeyframeEffect).target as HTMLElement
    const now = getComputedStyle(element).transform
    animation.currentTime = target * 1000
    const end = getComputedStyle(element).transform
    return element.animate([{ transform: now }, { transform: end }], { duration, easing: settleCurve }).finished
  })
  return Promise.all(runs).then(
    () => undefined,
    () => undefined,
  )
}

/** Swipe back: a swipe from the left edge closes the page and shows the one below. */
export function useEdgeSwipe(ref: RefObject<HTMLElement | null>, page: OpenPage) {
  useEffect(() => {
    const element = ref.current
    if (!element || !hasSwipeBack(page)) return
    let swipe: Swipe | undefined
    let settling = false

    const start = (event: TouchEvent) => {
      const touch = event.touches[0]
      if (!touch || event.touches.length > 1 || settling || !page.arrived || !navigator.canSwipe(page)) return
      if (touch.clientX - element.getBoundingClientRect().left > stripWidth) return
      swipe = {
        startX: touch.clientX,
        startY: touch.clientY,
        value: 1,
        velocity: 0,
        lastX: touch.clientX,
        lastTime: event.timeStamp,
      }
    }

    const move = (event: TouchEvent) => {
      const touch = event.touches[0]
      if (!swipe || !touch) return
      const distance = touch.clientX - swipe.startX
      if (!swipe.animations) {
        const rise = Math.abs(touch.clientY - swipe.startY)
        if (rise > slop && rise > distance) {
          swipe = undefined
          return
        }
        if (distance < slop) return
        swipe.animations = beginMovement(element, page)
      }
      event.preventDefault()
      const width = element.offsetWidth
      const elapsed = event.timeStamp - swipe.lastTime
      if (elapsed > 0) swipe.velocity = ((touch.clientX - swipe.lastX) / width / elapsed) * 1000
      swipe.lastX = touch.clientX
      swipe.lastTime = event.timeStamp
      swipe.value = Math.min(1, Math.max(0, 1 - distance / width))
      scrub(swipe)
    }

    const end = async (event: TouchEvent) => {
      const ended = swipe
      swipe = undefined
      if (!ended?.animations) return
      const velocity = event.type === 'touchcancel' || event.timeStamp - ended.lastTime > 100 ? 0 : ended.velocity
      const pops = Math.abs(velocity) >= 1 ? velocity > 0 : ended.value <= 0.5
      settling = true
      if (pops) await settle(ended, 0, Math.floor(800 * ended.value))
      else await settle(ended, 1, Math.min(Math.floor(800 * (1 - ended.value)), 300))
      settling = false
      endMovement(element, ended)
      // Something else may have closed or covered the page while it was settling.
      if (pops && navigator.top?.key === page.key) navigator.popSwiped()
    }

    element.addEventListener('touchstart', start, { passive: true })
    element.addEventListener('touchmove', move, { passive: false })
    element.addEventListener('touchend', end)
    element.addEventListener('touchcancel', end)
    return () => {
      // The page was closed under the finger.
      if (swipe) endMovement(element, swipe)
      element.removeEventListener('touchstart', start)
      element.removeEventListener('touchmove', move)
      element.removeEventListener('touchend', end)
      element.removeEventListener('touchcancel', end)
    }
  }, [ref, page])
}
