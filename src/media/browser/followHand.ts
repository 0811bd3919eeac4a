/** How the fingers on an element have moved since the last event. */
export interface HandStep {
  /** The middle of the fingers, in the window. */
  x: number
  y: number
  dx: number
  dy: number
  /** The factor by which the fingers have moved apart; 1 for a single finger. */
  growth: number
  fingers: number
  event: PointerEvent
}

interface HandListener {
  start: () => void
  move: (step: HandStep) => void
  /** `speed`: that of the last finger when it was lifted, in pixels per millisecond. */
  end: (speed: { x: number; y: number }) => void
}

/** Only the last milliseconds of a movement count for its speed at the end. */
const memory = 100

/** Follows all fingers on an element as one gesture. To add or lift a finger moves nothing by itself. */
export function followHand(element: HTMLElement, listener: HandListener, signal: AbortSignal) {
  const fingers = new Map<number, PointerEvent>()
  let last = { x: 0, y: 0, spread: 0 }
  let trail: { time: number; dx: number; dy: number }[] = []

  const look = () => {
    const points = [...fingers.values()]
    const middle = (key: 'clientX' | 'clientY') => points.reduce((sum, point) => sum + point[key], 0) / points.length
    const [x, y] = [middle('clientX'), middle('clientY')]
    const spread = points.reduce((sum, point) => sum + Math.hypot(point.clientX - x, point.clientY - y), 0)
    return { x, y, spread }
  }

  const down = (event: PointerEvent) => {
    if (event.pointerType === 'mouse' && event.button !== 0) return
    if (fingers.size === 0) {
      trail = []
      listener.start()
    }
    fingers.set(event.pointerId, event)
    last = look()
  }

  const go = (event: PointerEvent) => {
    if (!fingers.has(event.pointerId)) return
    fingers.set(event.pointerId, event)
    const { x, y, spread } = look()
    const [dx, dy] = [x - last.x, y - last.y]
    trail = [...trail.slice(-20), { time: event.timeStamp, dx, dy }]
    const growth = spread && last.spread ? spread / last.spread : 1
    last = { x, y, spread }
    listener.move({ x, y, dx, dy, growth, fingers: fingers.size, event })
  }

  const up = (event: PointerEvent) => {
    if (!fingers.delete(event.pointerId)) return
    if (fingers.size > 0) {
      last = look()
      return
    }
    const recent = event.type === 'pointerup' ? trail.filter(({ time }) => event.timeStamp - time < memory) : []
    const time = Math.max(event.timeStamp - (recent[0]?.time ?? 0), 1)
    const speed = (key: 'dx' | 'dy') => recent.slice(1).reduce((sum, step) => sum + step[key], 0) / time
    listener.end({ x: speed('dx'), y: speed('dy') })
  }

  element.addEventListener('pointerdown', down, { signal })
  element.addEventListener('pointermove', go, { signal })
  element.addEventListener('pointerup', up, { signal })
  element.addEventListener('pointercancel', up, { signal })
}
