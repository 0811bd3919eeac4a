/** How a picture lies in its frame: moved by so many pixels from the middle, at this multiple of its fitted size. */
export interface Placement {
  x: number
  y: number
  scale: number
}

interface Point {
  x: number
  y: number
}

/** During a pinch a picture may become smaller than the size to which it returns afterwards. */
const smallestSqueezed = 0.64
const smallest = 0.8
export const largest = 5

export const limit = (value: number, least: number, most: number) => Math.min(Math.max(value, least), most)

/** How far a picture can be moved to each side before its edge comes into the frame. */
function roomOf(picture: HTMLImageElement | null, scale: number): Point {
  const frame = picture?.parentElement
  if (!picture?.naturalWidth || !frame) return { x: 0, y: 0 }
  const { naturalWidth, naturalHeight } = picture
  const fitted = Math.min(frame.clientWidth / naturalWidth, frame.clientHeight / naturalHeight) * scale
  return {
    x: Math.max(0, (naturalWidth * fitted - frame.clientWidth) / 2),
    y: Math.max(0, (naturalHeight * fitted - frame.clientHeight) / 2),
  }
}

/** Moves a picture, but not beyond its edges. */
export function pan(picture: HTMLImageElement | null, { x, y, scale }: Placement, by: Point): Placement {
  const room = roomOf(picture, scale)
  return { scale, x: limit(x + by.x, -room.x, room.x), y: limit(y + by.y, -room.y, room.y) }
}

/** Zooms so that what lies under `point` stays there. The point is measured from the middle of the frame. */
export function zoomAround({ x, y, scale }: Placement, point: Point, wanted: number): Placement {
  const next = limit(wanted, smallestSqueezed, largest)
  const growth = next / scale
  return { scale: next, x: point.x - (point.x - x) * growth, y: point.y - (point.y - y) * growth }
}

/** Where a picture comes to rest when the fingers leave it. */
export const settled = (placement: Placement): Placement => ({
  ...placement,
  scale: Math.max(placement.scale, smallest),
})

/** Where an element is at this moment, also during an animation. */
export function placementOf(element: Element): Placement {
  const { a, e, f } = new DOMMatrixReadOnly(getComputedStyle(element).transform)
  return { x: e, y: f, scale: a }
}

export const transformOf = ({ x, y, scale }: Placement) => `translate(${x}px, ${y}px) scale(${scale})`
