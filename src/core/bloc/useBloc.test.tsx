import { StrictMode } from 'react'
import { expect, it, vi } from 'vitest'
import { renderHook } from 'vitest-browser-react'
import { useOwned } from './useBloc'

it('creates one object, also when React mounts twice, and closes it after the last unmount', async () => {
  const close = vi.fn()
  const create = vi.fn(() => ({ close }))
  const { unmount } = await renderHook(() => useOwned(create), { wrapper: StrictMode })
  await new Promise((resolve) => setTimeout(resolve))
  expect(create).toHaveBeenCalledOnce()
  expect(close).not.toHaveBeenCalled()
  await unmount()
  await expect.poll(() => close.mock.calls.length).toBe(1)
})
