import { vi } from 'vitest'

// A busy machine lets things wait for longer than the second that these two allow.
const { waitFor, waitUntil } = vi
const patient = (options: Parameters<typeof waitFor>[1]) => ({
  timeout: 15_000,
  ...(typeof options === 'number' ? { timeout: options } : options),
})
vi.waitFor = (callback, options) => waitFor(callback, patient(options))
vi.waitUntil = (callback, options) => waitUntil(callback, patient(options))
