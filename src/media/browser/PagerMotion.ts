import { followHand, type HandStep } from './followHand'
import { largest, limit, type Placement, pan, placementOf, settled, transformOf, zoomAround } from './Placement'

export interface PagerGestures {
  index: number
  count: number
  onIndexChange: (index: number) => void
  /** Called once no second tap has followed, which would make a double tap. */
  onTap?: () => void
  /** A picture was dragged far enough and released. Without this function, pictures cannot be dragged. */
  onDragAway?: () => void
  /** A drag of a picture begins, or the picture has returned to its place. */
  onDrag?: (isDragged: boolean) => void
}

/** Between two pages, in pixels. */
export const pageGap = 16

/** Pixels that a finger may move before a tap becomes a drag (touch slop). */
const slop = 5
/** Momentum: the milliseconds for which a released page is assumed to keep its speed. */
const coasting = 300
/** A zoomed picture that is released faster than `flick`, in pixels per millisecond, glides on by `glide` pixels. */
const flick = 0.4
const glide = 100
/** A second tap within this time makes a double one. */
const doubleTapTime = 250

const smooth = 'var(--time) var(--ease-in)'
const rest: Placement = { x: 0, y: 0, scale: 1 }

function put(element: HTMLElement | null, { transform = '', opacity = 1 }, timing = '0s') {
  if (!element) return
  const transition = `transform ${timing}, opacity ${timing}`
  Object.assign(element.style, { transition, transform, opacity: String(opacity) })
}

/**
 * The gestures of a picture viewer: swipes turn the pages, a pinch or double tap zooms the current picture, and a drag moves
 * it or takes it away.
 *
 * It sets the styles of the elements directly, without React. When a finger comes down, it reads their present positions from
 * the screen: so an animation is caught where it is, and nothing jumps.
 */
export class PagerMotion {
  private readonly ground: HTMLElement
  private readonly strip: HTMLElement
  private index = -1
  private page: HTMLElement | null = null
  private picture: HTMLImageElement | null = null
  /** Placement of the picture within its page. */
  private zoomed = rest
  /** Placement of the page while it is dragged away. */
  private dragged = rest
  /** How far the strip of pages is pulled to the side, in pixels. */
  private pulled = 0
  /** What the fingers are moving. */
  private holds?: 'picture' | 'strip' | 'page'
  private way = { x: 0, y: 0 }
  private firstTap?: ReturnType<typeof setTimeout>

  constructor(
    /** Its first child is the black background, its last one the strip of pages. */
    private readonly frame: HTMLElement,
    private readonly gestures: () => PagerGestures,
  ) {
    this.ground = frame.firstElementChild as HTMLElement
    this.strip = frame.lastElementChild as HTMLElement
  }

  connect(): () => void {
    const { frame } = this
    const release = new AbortController()
    const { signal } = release
    followHand(frame, this, signal)
    frame.addEventListener('click', (event) => this.tap(event), { signal, capture: true })
    frame.addEventListener('wheel', (event) => this.turnWheel(event), { signal, passive: false })
    // Else the app's page would take a swipe from the edge for the gesture that goes back.
    frame.addEventListener('touchstart', (event) => event.stopPropagation(), { signal, passive: true })
    signal.addEventListener('abort', () => clearTimeout(this.firstTap))
    return () => release.abort()
  }

  /** Called when the pages are drawn. Jumps to the page without an animation, unless a swipe has turned to it already. */
  show(index: number) {
    if (index !== this.index) {
      this.index = index
      this.placeStrip()
    }
    // Pages out of sight lose their zoom.
    for (const picture of this.strip.querySelectorAll<HTMLElement>(':scope > [inert] img'))
      put(picture, {}, '0s var(--time)')
  }

  start() {
    this.page = this.strip.querySelector(':scope > :not([inert])')
    this.picture = this.page?.querySelector('img') ?? null
    this.zoomed = this.picture ? placementOf(this.picture) : rest
    this.dragged = this.page ? placementOf(this.page) : rest
    this.pulled = Math.round(placementOf(this.strip).x + this.index * this.step)
    this.holds = this.dragged.scale < 1 ? 'page' : this.pulled ? 'strip' : undefined
    this.way = { x: 0, y: 0 }
    if (this.holds === 'page') this.placePage()
    else this.placePicture()
    this.placeStrip()
  }

  move(step: HandStep) {
    this.way = { x: this.way.x + step.dx, y: this.way.y + step.dy }
    if (!this.holds) {
      if (step.fingers === 1 && Math.hypot(this.way.x, this.way.y) < slop) return
      this.holds = this.choose(step)
      this.frame.setPointerCapture(step.event.pointerId)
      if (this.holds === 'page') this.gestures().onDrag?.(true)
      return
    }
    if (this.holds === 'page') this.drag(step)
    else if (step.fingers > 1 && this.pulled === 0) this.pinch(step)
    else this.pull(step)
  }

  end(speed: { x: number; y: number }) {
    if (this.holds === 'page') this.letGo()
    else if (this.pulled) this.turn(speed.x)
    else if (this.holds) this.settle(speed)
  }

  private get step() {
    return this.frame.clientWidth + pageGap
  }

  private choose({ fingers }: HandStep) {
    const { x, y } = this.way
    if (fingers > 1) return 'picture'
    if (Math.abs(x) > Math.abs(y)) return 'strip'
    const canMove = pan(this.picture, this.zoomed, { x: 0, y }).y !== this.zoomed.y
    return canMove || !this.gestures().onDragAway ? 'picture' : 'page'
  }

  private pinch({ x, y, dx, dy, growth }: HandStep) {
    this.zoomed = pan(this.picture, this.zoomAt(x - dx, y - dy, this.zoomed.scale * growth), { x: dx, y: dy })
    this.placePicture()
  }

  /** A zoomed picture moves until its edge is reached; only then it pulls the next page in. */
  private pull({ dx, dy }: HandStep) {
    const isAtEnd = this.pulled > 0 ? this.index === 0 : this.pulled < 0 && this.index === this.gestures().count - 1
    const x = this.pulled + dx / (isAtEnd ? 3 : 1)
    const before = this.zoomed
    this.zoomed = pan(this.picture, before, { x, y: this.pulled ? 0 : dy })
    this.placePicture()
    if (this.holds !== 'strip') return
    this.pulled = limit(before.x + x - this.zoomed.x, -this.step, this.step)
    this.placeStrip()
  }

  private drag({ dx, dy }: HandStep) {
    const [x, y] = [this.dragged.x + dx, this.dragged.y + dy]
    this.dragged = { x, y, scale: Math.max(0.8, 1 - Math.hypot(x, y) / this.diagonal) }
    this.placePage()
  }

  private get diagonal() {
    return Math.hypot(this.frame.clientWidth, this.frame.clientHeight)
  }

  private async letGo() {
    const { page, ground } = this
    const { x, y, scale } = this.dragged
    const isAway = Math.hypot(x, y) > this.diagonal / 6
    const timing = isAway ? 'var(--time-short) linear' : '500ms var(--ease-in)'
    put(page, isAway ? { transform: transformOf({ x: x * 1.5, y: y * 1.5, scale }), opacity: 0 } : {}, timing)
    put(ground, { opacity: isAway ? 0 : 1 }, timing)
    try {
      await Promise.all(ground.getAnimations().map((animation) => animation.finished))
    } catch {
      // A finger has caught the picture during the animation.
      return
    }
    const { onDragAway, onDrag } = this.gestures()
    if (isAway) onDragAway?.()
    else onDrag?.(false)
  }

  private turn(speed: number) {
    const { count, onIndexChange } = this.gestures()
    // How many pages the momentum would carry the strip.
    const way = Math.round((this.pulled + speed * coasting) / this.step)
    const next = way * this.pulled > 0 ? limit(this.index - Math.sign(way), 0, count - 1) : this.index
    this.pulled = 0
    const before = this.index
    this.index = next
    this.placeStrip(smooth)
    if (next !== before) onIndexChange(next)
  }

  private settle({ x, y }: { x: number; y: number }) {
    const speed = Math.hypot(x, y)
    const by = speed > flick ? { x: (x / speed) * glide, y: (y / speed) * glide } : rest
    this.zoomed = pan(this.picture, settled(this.zoomed), by)
    this.placePicture(smooth)
  }

  private tap(event: MouseEvent) {
    // Browsers send a click after a drag with the mouse, too: that is no tap.
    if (event.detail > 0 && Math.hypot(this.way.x, this.way.y) >= slop) {
      event.stopPropagation()
      return
    }
    if ((event.target as Element).closest('button, [role="button"]')) return
    if (this.firstTap !== undefined) {
      clearTimeout(this.firstTap)
      this.firstTap = undefined
      this.start()
      this.zoomed = pan(this.picture, this.zoomAt(event.clientX, event.clientY, largest), rest)
      this.placePicture('150ms ease-out')
      return
    }
    this.firstTap = setTimeout(() => {
      this.firstTap = undefined
      this.gestures().onTap?.()
    }, doubleTapTime)
  }

  /** The mouse wheel zooms, as a mouse cannot pinch. */
  private turnWheel(event: WheelEvent) {
    event.preventDefault()
    this.start()
    const scale = this.zoomed.scale * Math.exp(-event.deltaY / 300)
    this.zoomed = pan(this.picture, settled(this.zoomAt(event.clientX, event.clientY, scale)), rest)
    this.placePicture()
  }

  private zoomAt(clientX: number, clientY: number, scale: number) {
    const { left, top, width, height } = this.frame.getBoundingClientRect()
    return zoomAround(this.zoomed, { x: clientX - left - width / 2, y: clientY - top - height / 2 }, scale)
  }

  private placePicture(timing?: string) {
    put(this.picture, { transform: transformOf(this.zoomed) }, timing)
  }

  private placeStrip(timing?: string) {
    const transform = `translateX(calc(${-this.index} * (100% + ${pageGap}px) + ${this.pulled}px))`
    put(this.strip, { transform }, timing)
  }

  private placePage() {
    const distance = Math.hypot(this.dragged.x, this.dragged.y)
    put(this.page, { transform: transformOf(this.dragged) })
    put(this.ground, { opacity: Math.max(0, 1 - (2 * distance) / this.diagonal) })
  }
}
