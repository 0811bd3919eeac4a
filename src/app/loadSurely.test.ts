import { expect, it, vi } from 'vitest'
import { loadSurely } from './loadSurely'

it('tries again until the code is there', async () => {
  vi.useFakeTimers()
  const code = {}
  const load = vi.fn(async () => code).mockRejectedValueOnce(new Error('no network'))
  const loaded = loadSurely(load)
  await vi.runAllTimersAsync()
  expect(await loaded).toBe(code)
  vi.useRealTimers()
})
