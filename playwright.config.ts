import { defineConfig, devices } from '@playwright/test'
import { chromiumArguments, chromiumPath } from './scripts/chromium.ts'

/** Journeys through the built app; each starts a server of its own (see e2e/journey.ts). */
export default defineConfig<{ isPlain: boolean }>({
  testDir: 'e2e',
  fullyParallel: true,
  workers: 4,
  // Long enough for a busy machine. A step that hangs fails by its own timeout, long before.
  timeout: 600_000,
  // The report names the journeys that needed two tries.
  retries: 1,
  expect: { timeout: 20_000 },
  reporter: 'list',
  projects: [
    { name: 'journeys' },
    // An order and a series, with a server that knows only the common contract: see e2e/plainSpeech.ts.
    { name: 'plain server', testMatch: /(booking|fulfilment|series)\.spec\.ts/, use: { isPlain: true } },
  ],
  use: {
    ...devices['iPhone 13'],
    browserName: 'chromium',
    viewport: { width: 375, height: 812 },
    locale: 'zh-CN',
    actionTimeout: 60_000,
    launchOptions: { executablePath: chromiumPath(), args: chromiumArguments },
  },
})
