import { visitScenes } from './board.ts'
import type { Figure } from './Figure.ts'

/** The sum of all layout shifts so far. */
const readShift = () =>
  new Promise<number>((resolve) => {
    const observer = new PerformanceObserver((list) => {
      resolve(
        (list.getEntries() as (PerformanceEntry & { value: number })[]).reduce((sum, { value }) => sum + value, 0),
      )
    })
    observer.observe({ type: 'layout-shift', buffered: true })
    setTimeout(resolve, 100, 0)
  })

/** Opens each scene of the board, and counts those whose content moves while pictures and lists load. */
export async function benchLayoutShift(): Promise<Figure[]> {
  const moving: string[] = []
  await visitScenes(async (phone) => {
    const shift = await phone.evaluate(readShift)
    if (shift > 0) moving.push(`${new URL(phone.url()).searchParams.get('scene')} ${shift.toFixed(3)}`)
  })
  if (moving.length > 0) console.log(`These move: ${moving.join(', ')}`)
  return [{ name: 'Scenes that move while they load', value: moving.length, limit: 0, unit: 'scenes' }]
}
