interface Place {
  x?: number
  y?: number
  /** In milliseconds; now when left out. */
  time?: number
}

/** For tests: sends an element a touch event of one finger, at a position in the window. */
export function sendTouch(
  target: Element,
  type: 'touchstart' | 'touchmove' | 'touchend',
  { x = 100, y = 300, time }: Place,
) {
  const finger = new Touch({ identifier: 1, target, clientX: x, clientY: y })
  const touches = type === 'touchend' ? [] : [finger]
  const points = { touches, targetTouches: touches, changedTouches: [finger] }
  const event = new TouchEvent(type, { bubbles: true, cancelable: true, ...points })
  if (time !== undefined) Object.defineProperty(event, 'timeStamp', { value: time })
  target.dispatchEvent(event)
}
