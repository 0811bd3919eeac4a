import { vi } from 'vitest'

// Databases, encoders and servers start slowly on a busy machine.
vi.setConfig({ testTimeout: 30_000 })

/** For tests: waits until a check holds. */
export const eventually = (check: () => void) => vi.waitFor(check, { timeout: 15_000 })
