/*
 * Drags a synthetic finger over a scroller that `PullArea` moves, and counts the refreshes. The
 * drags that must change nothing come first, so the final count of one covers them, too.
 */
import { useRef } from 'react'
import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { sendTouch } from '@/ui/sendTouch'
import { PullArea } from './PullArea'

const refresh = vi.fn(async () => true)

function Page() {
  const scroller = useRef<HTMLDivElement>(null)
  return (
    <div>
      <PullArea scroller={scroller} onRefresh={refresh} />
      <div ref={scroller} data-testid="scroller" style={{ height: 500, overflow: 'auto' }}>
        <div style={{ height: 2000 }} />
      </div>
    </div>
  )
}

function drag(target: Element, [x, y]: [number, number]) {
  const place = (part: number) => ({ x: 180 + x * part, y: 200 + y * part })
  sendTouch(target, 'touchstart', place(0))
  for (const part of [0.1, 0.5, 1]) sendTouch(target, 'touchmove', place(part))
  sendTouch(target, 'touchend', place(1))
}

/**
 * In px of the design, 140 resists to 100 × (1 − e^−1.4) ≈ 75, beyond the 66.7 that a refresh
 * needs. The 80 tried below gives only about 55.
 */
const farEnough: [number, number] = [0, 140]

it('refreshes when it is pulled far enough from its top, and only then', async () => {
  const screen = await render(<Page />)
  const scroller = screen.getByTestId('scroller').element()
  for (const way of [
    [0, 80],
    [200, 20],
    [0, -140],
  ] as [number, number][])
    drag(scroller, way)
  // Away from the top, even the long pull must not begin.
  scroller.scrollTop = 30
  drag(scroller, farEnough)
  scroller.scrollTop = 0
  drag(scroller, farEnough)
  await expect.poll(() => refresh.mock.calls.length).toBe(1)
  await expect.poll(() => scroller.getBoundingClientRect().top).toBe(0)
})
