/*
 * Plays touch gestures on a `ZoomablePager` with three upright photos, and checks zooming, page
 * turns and closing. `Viewer` holds the index and writes it to `data-index`, where the helpers
 * look up the current picture, so they follow a turn of the page. `drag` sends pointer events and
 * `tap` sends clicks; results that come after an animation or a delay are polled.
 */
import { useState } from 'react'
import { beforeEach, expect, it, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { makeTestPhoto } from '@/platform/media/makeTestPhoto'
import { placementOf } from './Placement'
import { ZoomableImage } from './ZoomableImage'
import { ZoomablePager } from './ZoomablePager'

const onTap = vi.fn()
const onDragAway = vi.fn()

function Viewer({ files }: { files: File[] }) {
  const [index, setIndex] = useState(0)
  return (
    <div style={{ height: 800 }} data-testid="viewer" data-index={index}>
      <ZoomablePager
        index={index}
        count={files.length}
        onIndexChange={setIndex}
        buildPage={(place) => <ZoomableImage picture={files[place] as File} alt={`photo ${place}`} />}
        onTap={onTap}
        onDragAway={onDragAway}
      />
    </div>
  )
}

const shown = () => page.getByRole('img', { name: `photo ${index()}` }).element()
const index = () => Number(page.getByTestId('viewer').element().getAttribute('data-index'))
const scale = () => Math.round(placementOf(shown()).scale * 100) / 100

type Point = [x: number, y: number]

/** Each finger moves along its way, rests for a moment, and is lifted. */
async function drag(...ways: [Point, Point][]) {
  // Looked up once, so that the whole gesture goes to the picture on which it began.
  const target = shown()
  const tell = (type: string, at: (way: [Point, Point]) => Point) => {
    // All fingers make the same step before the next one starts, as in a real pinch. The place in
    // the list serves as `pointerId`.
    for (const [pointerId, way] of ways.entries()) {
      const [clientX, clientY] = at(way)
      target.dispatchEvent(new PointerEvent(type, { bubbles: true, pointerId, clientX, clientY, pointerType: 'touch' }))
    }
  }
  // Half of the way from [100, 0] to [200, 40] is [150, 20].
  const along =
    (part: number) =>
    ([[x1, y1], [x2, y2]]: [Point, Point]): Point => [x1 + (x2 - x1) * part, y1 + (y2 - y1) * part]
  tell('pointerdown', along(0))
  for (let step = 1; step <= 20; step++) tell('pointermove', along(step / 20))
  // The finger stands still before it is lifted, so the distance counts and not the speed.
  await new Promise((resolve) => setTimeout(resolve, 120))
  tell('pointerup', along(1))
}

const tap = ([clientX, clientY]: Point) =>
  shown().dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 1, clientX, clientY }))

beforeEach(async () => {
  vi.clearAllMocks()
  // The browser throws for pointers that only a test has made up.
  vi.spyOn(Element.prototype, 'setPointerCapture').mockReturnValue()
  const files = await Promise.all(['a', 'b', 'c'].map((name) => makeTestPhoto(name, { width: 400, height: 800 })))
  await render(<Viewer files={files} />)
  await expect.element(page.getByRole('img', { name: 'photo 0' })).toBeVisible()
})

it('closes at a tap, and zooms around the finger at a double tap', async () => {
  tap([100, 300])
  tap([100, 300])
  await expect.poll(scale).toBe(5)
  // A second double tap at the largest scale leaves the picture at 5.
  tap([100, 300])
  tap([100, 300])
  await expect.poll(() => shown().getAnimations().length).toBe(0)
  expect(scale()).toBe(5)
  expect(onTap).not.toHaveBeenCalled()
  // A single tap is reported with a delay, since another might follow and make it a double tap;
  // hence the poll.
  tap([100, 300])
  await expect.poll(() => onTap.mock.calls.length).toBe(1)
})

// The scale follows the distance between the fingers. From 200 to 40 pixels asks for 0.2, is held
// at 0.64 during the pinch and returns to 0.8; 200 to 180 stays at 0.9; 40 to 360 asks for 9 and
// is held at 5.
it.each([
  { from: 100, to: 20, rests: 0.8 },
  { from: 100, to: 90, rests: 0.9 },
  { from: 20, to: 180, rests: 5 },
])('keeps a picture pinched from $from to $to at $rests', async ({ from, to, rests }) => {
  await drag(
    [
      [187 - from, 400],
      [187 - to, 400],
    ],
    [
      [187 + from, 400],
      [187 + to, 400],
    ],
  )
  await expect.poll(scale).toBeCloseTo(rests, 1)
})

it('moves a zoomed picture to its edge before it turns the page', async () => {
  // The fingers part from 200 to 300 pixels, which zooms to 1.5.
  await drag(
    [
      [87, 400],
      [37, 400],
    ],
    [
      [287, 400],
      [337, 400],
    ],
  )
  await drag([
    [200, 400],
    [150, 400],
  ])
  // A precision of -1 accepts a difference of less than 5 pixels.
  expect(placementOf(shown()).x).toBeCloseTo(-45, -1)
  await drag([
    [350, 400],
    [100, 400],
  ])
  // This drag began with room left and ends at the picture's edge. The same drag once more starts
  // from the edge and turns the page.
  expect(index()).toBe(0)
  await drag([
    [350, 400],
    [100, 400],
  ])
  expect(index()).toBe(1)
  expect(scale()).toBe(1)
})

it('closes when a picture is dragged far, and puts it back after a short drag', async () => {
  await drag([
    [187, 300],
    [200, 420],
  ])
  // The page is the ancestor with an inline `left`; no animation on it means that the picture is
  // back in place. 120 pixels down are too few to close, 200 are enough.
  await expect.poll(() => shown().closest('[style*="left"]')?.getAnimations().length).toBe(0)
  expect(onDragAway).not.toHaveBeenCalled()
  await drag([
    [187, 300],
    [200, 500],
  ])
  await expect.poll(() => onDragAway.mock.calls.length).toBe(1)
})
