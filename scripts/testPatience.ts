import { vi } from 'vitest'

// On a busy machine, the default timeout of one second is too short for these two.
const { waitFor, waitUntil } = vi
const patient = (options: Parameters<typeof waitFor>[1]) => ({
  timeout: 15_000,
  ...(typeof options === 'number' ? { timeout: options } : options),
})
vi.waitFor = (callback, options) => waitFor(callback, patient(options))
vi.waitUntil = (callback, options) => waitUntil(callback, patient(options))
